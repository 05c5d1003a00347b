import type { OfflineModules } from "../../core/above";
import { host } from "../../core/host/host";
import { noteServer } from "../../core/server/offline";
import { offlineAPIHandler } from ".";
import { handleClickerMessages, handleOfflineMode } from "./desktop-messages";

/** Runs once, as soon as somebody may work with the data of this device. */
export async function startAnswers(): Promise<OfflineModules> {
  handleClickerMessages();
  // The desktop shell knows the connection, and says with it who is to answer.
  const setOfflineMode = (isOffline: boolean) => noteServer(!isOffline);
  if (host.shell) Reflect.set(globalThis, "setOfflineMode", setOfflineMode);
  await handleOfflineMode();
  return { offlineAPIHandler };
}
