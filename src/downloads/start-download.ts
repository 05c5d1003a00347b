import { get } from "svelte/store";
import { getLang } from "../core/language";
import { findServer } from "../core/server/offline";
import { downloadsStore } from "../core/stores";
import { showToast } from "../core/toast";
import { isDownloading } from "../offline/download-state";
import type { ChosenSubject } from "../offline/engine/prepare-content";

export type Start =
  /** Its files are coming. */
  | "started"
  /** Something stood in the way, which the user has been told. */
  | "refused"
  /** So many bytes are missing on the device. */
  | { missingBytes: number };

/** Whether a download can be started now; if not, the user is told why. */
export async function canStartDownload(): Promise<boolean> {
  if (isDownloading(get(downloadsStore))) return false;
  if (await findServer()) return true;
  showToast(getLang("unable_to_connect"));
  return false;
}

/** Resolves as soon as the structure is here; the files go on coming by themselves. */
export async function startDownload(subjects: ChosenSubject[]): Promise<Start> {
  const { prepareContent } = await import("../offline/engine/prepare-content");
  let outcome: Start = "refused";
  await prepareContent(subjects, (missingBytes, navigate = true) => {
    if (missingBytes !== false) outcome = { missingBytes };
    else if (navigate) outcome = "started";
  }).catch(console.error);
  return outcome;
}
