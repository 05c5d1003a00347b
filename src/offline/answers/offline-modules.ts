import type { OfflineModules } from "../../core/above";
import { offlineAPIHandler } from ".";
import { handleClickerMessages, handleOfflineMode } from "./desktop-messages";

/** Runs once, as soon as somebody may work with the data of this device. */
export async function startAnswers(): Promise<OfflineModules> {
  handleClickerMessages();
  await handleOfflineMode();
  return { offlineAPIHandler };
}
