import type { Id } from "../core/records";
import { downloadsStore } from "../core/stores";

/** Gives one download record another status. */
export function updateDownloadStatus(status: number, id: Id): void {
  downloadsStore.update((records) =>
    records.map((record) => (record.id === id ? { ...record, status } : record)),
  );
}

export function pauseDownload(status: number, id: Id): void {
  updateDownloadStatus(status, id);
}
