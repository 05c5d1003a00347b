import { get } from "svelte/store";
import { EnumDownloadStatus } from "../../core/enums";
import { host } from "../../core/host/host";
import type { DownloadRecord, Id } from "../../core/records";
import { downloadsStore, internetStore, updateInternetStore } from "../../core/stores";
import { dbConn } from "../database/connection";
import { list, rowsOnlyFor } from "../database/content-rows";
import { applyParams } from "../database/statements";
import { broughtOf, getKeyForDownloads } from "../download-records";
import { downloadsOfOthers, setLocalStoreData } from "../kept-downloads";
import { downloads, updateDownload } from "./download-list";
import { engine, stopRun } from "./state";
import { downloadableNames } from "./tables";

/** What a download brings, without what another one is to bring, too. */
async function contentOf({ courses }: DownloadRecord, others: DownloadRecord[]): Promise<Id[]> {
  const whole = courses.filter(({ content_ids }) => !content_ids.length);
  const rows = await dbConn.query<{ cms_content_id: Id }>(
    `SELECT cms_content_id FROM lessons_content
     WHERE cms_course_id IN ${list(whole.flatMap(({ course_id }) => course_id))};`,
  );
  const theirs = others
    .filter(({ status }) => status !== EnumDownloadStatus.CANCEL)
    .flatMap((record) => record.courses.flatMap(({ content_ids }) => content_ids.map(String)));
  return [
    ...courses.flatMap(({ content_ids }) => content_ids),
    ...rows.map(({ cms_content_id }) => cms_content_id),
  ].filter((content_id) => !theirs.includes(String(content_id)));
}

/** What other downloads have brought of a course stays asked for, so that it goes on being corrected. */
function forget(course_id: Id, others: DownloadRecord[]): string {
  const ids = broughtOf(course_id, others).join();
  const types = broughtOf(course_id, others, "content_types").join();
  const change =
    ids || types
      ? "UPDATE content_download SET content_ids = @ids, content_types = @types"
      : "DELETE FROM content_download";
  return applyParams(`${change} WHERE cms_course_id = @course_id;`, { ids, types, course_id });
}

/** Forgets that the courses were asked for, and every row of theirs whose files are not all there. */
async function removalOf(record: DownloadRecord): Promise<string> {
  const others = [
    ...downloads().filter(({ id }) => id !== record.id),
    ...(await downloadsOfOthers()),
  ];
  const { rows } = await rowsOnlyFor(await contentOf(record, others));
  const deletions = downloadableNames.map(
    (table) =>
      `DELETE FROM ${table} WHERE is_downloadable = 1 AND is_ready = 0 AND ${rows[table]};`,
  );
  const courses = record.courses.map(({ course_id }) => forget(course_id, others));
  return [...courses, ...deletions].join(" ");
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
  stopRun();
  const record = downloads().find((entry) => entry.id === id);
  if (!record) return;
  const removal = await removalOf(record);
  // From now on another download may bring the same: its rows come after the removal.
  updateDownload(id, {
    status,
    ...(interrupted && host.followsConnection && { isDownloadInterupted: true }),
  });
  await dbConn.write(removal);
  if (remove) await removeDownloader(id);
}

/** Removes what may be left of a download that the connection cut off before its first file. */
export async function checkCMSCourseIDsForDisturbedStructure(): Promise<void> {
  if (!host.followsConnection || !get(internetStore).isStructureIntrupted) return;
  const record = downloads().find(
    ({ status, isDownloadInterupted }) =>
      status === EnumDownloadStatus.CANCEL && isDownloadInterupted,
  );
  try {
    if (!record) return;
    await dbConn.write(await removalOf(record));
    updateDownload(record.id, { isDownloadInterupted: false });
  } catch (error) {
    console.error("What was left of a download could not be removed.", error);
  } finally {
    updateInternetStore({ isStructureIntrupted: false });
  }
}
