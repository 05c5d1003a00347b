import {
  type Device,
  host,
  type Row,
  type StoredContent,
  type StoredFile,
} from "../../core/host/host";
import { bringUpToDate } from "./schema";
import { applyParams, type Parameters } from "./statements";

const started = new WeakMap<Device, Promise<void>>();
/** One for each device: nobody's first question comes before the tables are there. */
const upToDate = new WeakMap<Device, Promise<void>>();

async function prepare(device: Device): Promise<void> {
  if (!started.has(device)) started.set(device, device.open());
  try {
    await started.get(device);
    await bringUpToDate(device);
  } catch (error) {
    // What an outdated database can answer is better than no answer. The next question tries again.
    console.error("The database could not be brought up to date.", error);
    upToDate.delete(device);
  }
}

async function open(what: string): Promise<Device> {
  const { device } = host;
  if (!device) throw new Error(`${what} is not supported on the web host.`);
  if (!upToDate.has(device)) upToDate.set(device, prepare(device));
  await upToDate.get(device);
  return device;
}

/**
 * Whether something failed because the device is full. Only the failure tells: web views report more
 * room than there is.
 */
export function isForWantOfRoom(failure: unknown): boolean {
  if (!(failure instanceof Error || failure instanceof DOMException)) return false;
  const { name, message, cause } = failure as Error;
  // A database that finds no room for its file knows of an error of the disk alone.
  const isFull = name === "QuotaExceededError" || /disk is full|disk I\/O error/.test(message);
  return isFull || isForWantOfRoom(cause);
}

/** Downloads tell everybody how they go on, by these events of the document. */
export type DownloadProgress = { url: string; loaded: number; total: number };
export type DownloadComplete = { url: string; fileSize: number };

const tell = (name: string, detail: DownloadProgress | DownloadComplete) =>
  void document.dispatchEvent(new CustomEvent(name, { detail }));

type DownloadOptions = {
  /** The package of a content player: its content is handed out, to be unpacked, and not stored. */
  isPlayer?: boolean;
  /** Ends every transfer of the call: a pause, a cancel. */
  signal?: AbortSignal;
};

/**
 * The one way to the local database and the file store. In a browser, which has neither, every call
 * fails at once.
 */
export const dbConn = {
  /** Opens the database at the start, before anybody asks. */
  async open(): Promise<void> {
    await open("The local database");
  },

  /**
   * The rows of the first statement, or of every one with `wantAll`. On a phone a failing statement
   * ends the text and is told to the console alone: what must not get lost goes through `write`.
   * Each statement ends with a semicolon, or a phone drops it.
   */
  query: query as Query,

  /** Writes the whole script or nothing of it; rejects when it did not happen. */
  async write(script: string, parameters?: Parameters): Promise<void> {
    const device = await open("Writing");
    await device.writeDatabase(applyParams(script, parameters));
  },

  /**
   * Rejects with -1 when a file could not be fetched and with -2 when there was nothing to store; for
   * want of room with the failure itself.
   */
  async downloadRemoteURLs(
    urls: string[],
    { isPlayer = false, signal }: DownloadOptions = {},
  ): Promise<StoredFile[]> {
    const device = await open("Downloading");
    const transfer = {
      signal,
      progressed: (url: string, loaded: number, total: number) =>
        tell("lp-file-download-progress", { url, loaded, total }),
      completed: (url: string, fileSize: number) =>
        tell("lp-file-download-complete", { url, fileSize }),
    };
    const files = await device.downloadFiles(urls, transfer, isPlayer).catch((reason) => {
      console.error(reason);
      throw isForWantOfRoom(reason) ? reason : -1;
    });
    const stored = isPlayer || !device.writeFiles ? files : await device.writeFiles(files);
    if (!stored.length) throw -2;
    return stored;
  },

  /** What a frame can show of stored files: the first package's page, else each file. */
  async loadFilesIntoBrowser(files: StoredFile[]) {
    const device = await open("Loading files");
    const data = await device.readFiles(files);
    const archive = host.classroom ? -1 : files.findIndex(({ url }) => url.includes(".zip"));
    return archive < 0 ? { data } : { zip: await device.extractZip(data[archive]) };
  },

  /** Unpacks a package into a folder, in place of what is there; gives its first page's address. */
  async extractZip(archive: StoredContent, folder: string): Promise<string> {
    return (await open("Unpacking")).extractZip(archive, folder);
  },

  async deleteFiles(guids: string[]): Promise<void> {
    await (await open("Deleting files")).deleteFiles(guids);
  },

  async deleteAllData(): Promise<void> {
    const device = await open("Deleting data");
    await device.deleteAllData();
    // The tables went, too.
    upToDate.delete(device);
  },

  async availableStorageBytes(): Promise<number> {
    return (await open("A file store")).availableStorageBytes();
  },

  /** Whether this computer's clock is right, as the classroom's server sees it. */
  async checkDate() {
    if (!host.classroom) throw new Error("CheckDate function not available.");
    return host.classroom.checkDate();
  },
};

type Query = {
  <Found extends Row = Row>(sql: string, parameters?: Parameters, all?: false): Promise<Found[]>;
  (sql: string, parameters: Parameters | undefined, all: true): Promise<Row[][]>;
};

async function query(sql: string, parameters?: Parameters, wantAll = false) {
  const device = await open("Querying");
  const results = await device.queryDatabase(applyParams(sql, parameters));
  return wantAll ? results : (results[0] ?? []);
}
