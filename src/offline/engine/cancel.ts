import { get } from "svelte/store";
import { EnumDownloadStatus } from "../../core/enums";
import { host } from "../../core/host/host";
import type { DownloadRecord, Id } from "../../core/records";
import { downloadsStore, internetStore, updateInternetStore } from "../../core/stores";
import { dbConn } from "../database/connection";
import { sanitize } from "../database/statements";
import { getKeyForDownloads } from "../download-records";
import { setLocalStoreData } from "../kept-downloads";
import { downloads, pauseDownload, updateDownload } from "./download-list";
import { engine } from "./state";
import { downloadableNames } from "./tables";

/** Forgets that the courses were asked for, and every row whose files are not all there. */
async function removeUnfinishedContent({ courses }: DownloadRecord): Promise<void> {
  const ids = courses.map(({ course_id }) => sanitize(course_id)).join(", ");
  const rows = downloadableNames.map(
    (table) => `DELETE FROM ${table} WHERE is_downloadable = 1 AND is_ready = 0;`,
  );
  await dbConn.write(
    `DELETE FROM content_download WHERE cms_course_id IN (${ids}); ${rows.join(" ")}`,
  );
}

/** Takes a record from the list; what the device keeps of the list hears of an empty one, too. */
export async function removeDownloader(id: Id = engine.run.downloadId): Promise<void> {
  const left = downloads().filter((record) => record.id !== id);
  downloadsStore.set(left);
  await setLocalStoreData(getKeyForDownloads(), JSON.stringify(left));
}

/**
 * Ends a download and removes what came in part; lessons that are complete stay. `interrupted` says
 * that the connection went away before the first file came.
 */
export async function cancelDownload(
  status: number,
  id: Id,
  remove = false,
  interrupted = false,
): Promise<void> {
  pauseDownload(status, id);
  const record = downloads().find((entry) => entry.id === id);
  if (!record) return;
  if (interrupted && host.followsConnection) updateDownload(id, { isDownloadInterupted: true });
  await removeUnfinishedContent(record);
  if (remove) await removeDownloader(id);
}

/** Removes what may be left of a download that the connection cut off before its first file. */
export async function checkCMSCourseIDsForDisturbedStructure(): Promise<void> {
  if (!host.followsConnection || !get(internetStore)?.isStructureIntrupted) return;
  const record = downloads().find(
    ({ status, isDownloadInterupted }) =>
      status === EnumDownloadStatus.CANCEL && isDownloadInterupted,
  );
  try {
    if (!record) return;
    await removeUnfinishedContent(record);
    updateDownload(record.id, { isDownloadInterupted: false });
  } catch (error) {
    console.error("What was left of a download could not be removed.", error);
  } finally {
    updateInternetStore({ isStructureIntrupted: false });
  }
}
