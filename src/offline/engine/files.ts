import { EnumDownloadStatus } from "../../core/enums";
import { extractPaths } from "../../core/content/file-names";
import { checkInternet } from "../../core/server/connectivity";
import { dbConn, isForWantOfRoom } from "../database/connection";
import { sanitize } from "../database/statements";
import { cancelDownload } from "./cancel";
import { findDownload } from "./download-list";
import { downloadPlayers } from "./players";
import { onDownloadProgress } from "./progress";
import type { Run } from "./state";
import {
  downloadableNames,
  type DownloadableTable,
  downloadableTables,
  IS_MISSING,
} from "./tables";

/**
 * Hears how a start goes on: with the bytes that the device lacks, then nothing is downloaded, or
 * with false when it may go on. `navigate` says whether to leave for the page of downloads.
 */
export type OnStart = (missingBytes: number | false, navigate?: boolean) => void;

type ContentRow = Record<string, string | null> & { id: string; size_bytes: string | null };

const BATCH = 200;
/** A batch of fewer rows is a table's last. */
const FULL_BATCH = 190;
/** A row may name hundreds of pictures: this many come at the same time. */
const PARALLEL_TRANSFERS = 6;

/** There is no room for the next file. */
export class FullStorage extends Error {
  constructor(readonly missingBytes: number) {
    super(`The storage lacks ${missingBytes} bytes.`);
  }
}

async function sizeOfMissing(): Promise<number> {
  const sizes = downloadableNames.map(
    (table) => `(SELECT coalesce(sum(size_bytes), 0) FROM ${table} WHERE ${IS_MISSING})`,
  );
  const [{ size }] = await dbConn.query<{ size: number }>(`SELECT ${sizes.join(" + ")} AS size;`);
  return size;
}

/** How many bytes the device lacks for `size` more; a device that is exactly full lacks 0. */
async function missingBytes(size: number): Promise<number | undefined> {
  const free = await dbConn.availableStorageBytes();
  return free !== -1 && size >= free ? size - free : undefined;
}

/** The records of a course, and its players, need some room before any file does. */
const LEAST_ROOM = 20 * 1024 ** 2;

/** What the device lacks for the rest of a download that has failed; nothing when it has room. */
export async function missingRoom(failure: unknown): Promise<number | undefined> {
  const needed = (await sizeOfMissing()) + LEAST_ROOM;
  return isForWantOfRoom(failure) ? needed : missingBytes(needed);
}

/** So many addresses fit into one statement. */
const MOST_ADDRESSES = 1000;

/** Those of the addresses whose files are not on this device yet, in their order. */
async function removeUrlAlreadyInDB(urls: string[]): Promise<string[]> {
  const stored = new Set<string>();
  for (let start = 0; start < urls.length; start += MOST_ADDRESSES) {
    const part = urls.slice(start, start + MOST_ADDRESSES).map(sanitize);
    const sql = `SELECT url FROM files WHERE url IN (${part.join(", ")});`;
    for (const { url } of await dbConn.query<{ url: string }>(sql)) stored.add(url);
  }
  return urls.filter((url) => !stored.has(url));
}

const isReady = (table: DownloadableTable, rows: ContentRow[]) =>
  `UPDATE ${table} SET is_ready = 1 WHERE id IN (${rows.map(({ id }) => id).join(", ")});`;

/** A row, the table in which it stands, and the addresses of its files. */
type Work = { table: DownloadableTable; row: ContentRow; addresses: string[] };

/** Fetches the files that a row lacks; says whether the row is ready now. */
async function downloadContentByRow(
  { signal }: Run,
  { table, row, addresses }: Work,
): Promise<boolean> {
  try {
    const urls = await removeUrlAlreadyInDB(addresses);
    // Every write costs a phone as much as a small file: the last one also makes the row ready.
    let script = "";
    while (urls.length && !signal.aborted) {
      if (script) await dbConn.write(script);
      const files = await dbConn.downloadRemoteURLs(urls.splice(0, PARALLEL_TRANSFERS), { signal });
      const rows = files.map(({ url, guid }) => `(${sanitize(url)}, ${sanitize(guid)})`);
      script = `INSERT OR REPLACE INTO files (url, guid) VALUES ${rows.join(", ")};`;
    }
    // Whoever took this run's place may have changed the row.
    const isDone = !signal.aborted;
    if (isDone) script += isReady(table, [row]);
    if (script) await dbConn.write(script);
    return isDone;
  } catch (error) {
    if (signal.aborted) return false;
    if (isForWantOfRoom(error)) throw error;
    console.error("The files of a row could not be fetched.", error);
    return false;
  }
}

/** The same with a second try; fails when the connection or the storage is to blame. */
async function processContentByRow(run: Run, work: Work): Promise<boolean> {
  for (const tries of [1, 2]) {
    if (await downloadContentByRow(run, work)) return true;
    if (run.signal.aborted) return false;
    if (!(await checkInternet())) throw new Error(`The connection is gone after try ${tries}.`);
  }
  const missing = await missingBytes(await sizeOfMissing());
  if (missing !== undefined) throw new FullStorage(missing);
  return false;
}

function countReady(run: Run, rows: ContentRow[]): void {
  for (const { size_bytes } of rows) run.downloadedSize += Number(size_bytes) || 0;
  onDownloadProgress(run);
}

async function downloadTable(run: Run, table: DownloadableTable): Promise<void> {
  const columns = downloadableTables[table];
  const fields = ["id", "size_bytes", ...columns].join(", ");
  const sql = `SELECT ${fields} FROM ${table} WHERE ${IS_MISSING} LIMIT ${BATCH};`;
  let rows: ContentRow[];
  do {
    rows = await dbConn.query<ContentRow>(sql);
    let left: Work[] = rows.map((row) => ({
      table,
      row,
      addresses: [...new Set(columns.flatMap((column) => extractPaths(row[column])))],
    }));
    const named = new Set(left.flatMap(({ addresses }) => addresses));
    const missing = new Set(await removeUrlAlreadyInDB([...named]));
    const isIncomplete = ({ addresses }: Work) => addresses.some((url) => missing.has(url));
    if (run.signal.aborted) return;

    while (left.length) {
      // Most questions are mere text, and many show the same pictures.
      const complete = left.filter((work) => !isIncomplete(work)).map(({ row }) => row);
      if (complete.length) {
        await dbConn.write(isReady(table, complete));
        countReady(run, complete);
      }
      const [work, ...others] = left.filter(isIncomplete);
      left = others;
      if (!work) break;
      const isWhole = await processContentByRow(run, work);
      if (run.signal.aborted) return;
      if (isWhole) {
        countReady(run, [work.row]);
        for (const url of work.addresses) missing.delete(url);
      } else {
        await dbConn.write(
          `UPDATE ${table} SET client_retries = client_retries + 1 WHERE id = ${work.row.id};`,
        );
      }
    }
  } while (rows.length >= FULL_BATCH);
}

/**
 * Fetches every file that a stored row still lacks, whichever download asked for it, and the players
 * of the content. Fails when it cannot go on; what came by then stays.
 */
export async function downloadContent(run: Run, onStart?: OnStart): Promise<void> {
  const size = await sizeOfMissing();
  // After a restart the list may know of less than has come.
  const whole = run.isSync ? 0 : (findDownload(run.downloadId)?.total ?? 0);
  run.downloadedSize = run.totalCompleteSize = Math.max(run.downloadedSize, whole - size);
  run.totalDownloadSize = run.downloadedSize + size;
  const missing = onStart && (await missingBytes(size));
  if (run.signal.aborted) return;
  if (missing !== undefined) {
    onStart!(missing);
    return cancelDownload(EnumDownloadStatus.CANCEL, run.downloadId, true);
  }
  onStart?.(false);

  await downloadPlayers(run);
  await dbConn.write(
    downloadableNames
      .map((table) => `UPDATE ${table} SET is_ready = 1 WHERE is_downloadable = 0;`)
      .join(" "),
  );
  for (const table of downloadableNames) await downloadTable(run, table);
  onDownloadProgress(run, 0, true);
}
