import { get } from "svelte/store";
import { EnumDownloadStatus, EnumRoles } from "../core/enums";
import type { DownloadRecord, Id } from "../core/records";
import { downloadsStore, updateRouterStore, userStore } from "../core/stores";
import { readList } from "../core/values/lists";
import { dbConn } from "./database/connection";
import {
  getKeyForDownloads,
  isOfLearner,
  runningDownload,
  unfinishedDownload,
} from "./download-records";
import { stopRun } from "./engine/state";

/**
 * The list of downloads outlives a sign-out in the device's database: learners have one each, a
 * device's campus administrators share one.
 */

const { PAUSE, CANCEL } = EnumDownloadStatus;

/** Nothing for the empty key, which stands for people who keep no list. */
export async function getLocalStoreData(key: Id): Promise<string | undefined> {
  if (!key) return;
  const sql = "SELECT json_data FROM local_store WHERE id = @key;";
  const [row] = await dbConn.query<{ json_data: string }>(sql, { key });
  return row?.json_data ?? "";
}

export async function setLocalStoreData(key: Id, text: string): Promise<true | undefined> {
  if (!key) return;
  const sql = "INSERT OR REPLACE INTO local_store (id, json_data) VALUES (@key, @text);";
  await dbConn.write(sql, { key, text });
  return true;
}

/** What others have downloaded who sign in on this device, too. */
export async function downloadsOfOthers(): Promise<DownloadRecord[]> {
  const lists = await dbConn.query<{ json_data: string }>(
    "SELECT json_data FROM local_store WHERE id <> @key;",
    { key: String(getKeyForDownloads()) },
  );
  const downloads = lists.flatMap(({ json_data }) => readList<DownloadRecord>(json_data));
  return downloads.filter(({ status }) => status !== CANCEL);
}

/** Whose list is in memory: it must not be written over anybody else's. */
let owner: string | undefined;
const isOwn = () => String(getKeyForDownloads()) === owner;

/** Writes the list down as it is; rejects when there is no room for it. */
export async function keepList(): Promise<void> {
  if (isOwn()) await setLocalStoreData(getKeyForDownloads(), JSON.stringify(get(downloadsStore)));
}

const TRY_AGAIN_AFTER = 5_000;

/**
 * Keeps every change of the list, except the many that a running download makes, and brings the list
 * of whoever signs in. Returns what ends it.
 */
export function keepDownloads(): () => void {
  /** Whether a running download has been kept, and whether that was with its size. */
  let kept = "";
  let retry: ReturnType<typeof setTimeout> | undefined;
  const bringOwn = () => {
    clearTimeout(retry);
    if (!getKeyForDownloads() || isOwn()) return;
    getDownloadsFromDB().catch((error) => {
      console.error("The list of downloads could not be read yet.", error);
      retry = setTimeout(bringOwn, TRY_AGAIN_AFTER);
    });
  };
  const endings = [
    () => clearTimeout(retry),
    userStore.subscribe((user) => {
      if (!user.user_id) {
        // A download works for the one who is signed in, and waits for the next time.
        stopRun();
        owner = undefined;
      } else bringOwn();
    }),
    downloadsStore.subscribe((records) => {
      if (!records.length || !isOwn()) return;
      const running = runningDownload(records);
      const now = running ? (running.total ? "whole" : "begun") : "";
      if (now && now === kept) return;
      kept = now;
      keepList().catch((error) => {
        console.error("The list of downloads could not be kept.", error);
        // The next change tries again.
        kept = "";
      });
    }),
  ];
  return () => endings.forEach((end) => end());
}

/** What an earlier run left unfinished waits for its user, with the progress that is known here. */
function pauseUnfinished(records: DownloadRecord[]): DownloadRecord[] {
  const unfinished = unfinishedDownload(records);
  if (!unfinished) return records;
  // Nobody may go on working for a record that says that it waits.
  stopRun();
  const known = get(downloadsStore).find(({ id }) => id === unfinished.id);
  const isNewer = (known?.progress ?? 0) >= (unfinished.progress ?? 0);
  const { progress, total, percentage, fileCompletionSize } = (isNewer && known) || unfinished;
  const sizes = { progress, total: total || unfinished.total, percentage, fileCompletionSize };
  return records.map((record) =>
    record === unfinished ? { ...record, ...sizes, status: PAUSE } : record,
  );
}

/**
 * Restores the list of whoever has signed in, and asks whether an unfinished download is to go on.
 * Campus administrators who have none here keep the list in memory, without what learners left there.
 */
export async function getDownloadsFromDB(): Promise<DownloadRecord[]> {
  const key = getKeyForDownloads();
  const text = await getLocalStoreData(key);
  // Somebody else may have signed in meanwhile.
  if (key !== getKeyForDownloads()) return [];
  owner = String(key);
  const role = get(userStore).active_role?.toLowerCase();
  const ownOnes = (records: DownloadRecord[]) =>
    role === EnumRoles.CAMPUS_ADMIN ? records.filter((record) => !isOfLearner(record)) : records;
  const records = pauseUnfinished(ownOnes(text ? JSON.parse(text) : []));
  if (!records.length && role !== EnumRoles.LEARNER) {
    downloadsStore.update(ownOnes);
    return [];
  }

  downloadsStore.set(records);
  const paused = records.find(({ status }) => status === PAUSE);
  if (paused) {
    updateRouterStore({
      isShowResumePopup: true,
      downloadId: paused.id,
      resumeDownloadclassId: paused.courses[0]?.subject || 0,
    });
  }
  return records;
}
