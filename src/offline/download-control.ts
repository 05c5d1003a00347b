import { checkInternet } from "../core/server/connectivity";
import { getLang } from "../core/language";
import type { Id } from "../core/records";
import { downloadsStore } from "../core/stores";
import { showToast } from "../core/toast";

/** Gives one download record another status. */
export function updateDownloadStatus(status: number, id: Id): void {
  downloadsStore.update((records) =>
    records.map((record) => (record.id === id ? { ...record, status } : record)),
  );
}

export function pauseDownload(status: number, id: Id): void {
  updateDownloadStatus(status, id);
}

export async function resumeDownload(status: number, id: Id): Promise<void> {
  if (await checkInternet()) updateDownloadStatus(status, id);
  else showToast(getLang("unable_to_connect"));
}
