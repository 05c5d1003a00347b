import type { Device, Host, Row, ShellMessage, StoredContent, StoredFile } from "../core/host/host";
import { getLang } from "../core/language";
import { isServerApp } from "../core/settings";
import { showToast } from "../core/toast";
import { uniqueId } from "../core/values/unique-id";
import { browser } from "./browser";
import { deviceRefusals } from "./device-roles";
import { queryThrough } from "./host-program";
import { fetchFiles, wholeOf } from "./transfer";

/** What the desktop shell offers to the page that it holds. */
type DesktopShell = {
  send(channel: "message-from-renderer", message: ShellMessage): void;
  on(channel: "message-from-main", listener: (message: ShellMessage) => void): () => void;
  /** The address under which the shell serves its folders; empty when the page's own does. */
  sendSync(channel: "get-path"): string;
  invoke<Name extends keyof Requests>(
    channel: Name,
    ...parameters: Parameters<Requests[Name]>
  ): Promise<ReturnType<Requests[Name]>>;
};

/** The requests that the shell answers. */
type Requests = {
  "query-database"(text: string, isResultNeeded: boolean): Row[] | undefined;
  "write-files"(files: StoredFile[]): StoredFile[];
  "read-files"(files: StoredFile[]): StoredContent[];
  /** Gives the address of the package's first page. */
  "extract-zip"(archive: StoredContent, folder: string): string;
  "delete-files"(guids: string[]): void;
  "delete-all-data"(): void;
  "available-storage-bytes"(): number;
  /** -1 when nothing was imported. */
  "restore-package"(): unknown;
};

const shell = () => Reflect.get(globalThis, "desktopShell") as DesktopShell;
const base = () => shell().sendSync("get-path") || location.origin;

/** Asks the shell for something; what fails is told to the console, too. */
const invoke: DesktopShell["invoke"] = (channel, ...parameters) =>
  shell()
    .invoke(channel, ...parameters)
    .catch((error) => {
      console.error(`The desktop shell failed at "${channel}".`, error);
      throw error;
    });

let lastWrite: Promise<unknown> = Promise.resolve();

/** One write after the other: one that failed is taken back before the next begins. */
function inTurn<Result>(write: () => Promise<Result>): Promise<Result> {
  const result = lastWrite.then(write);
  lastWrite = result.catch(() => {});
  return result;
}

const send = (text: string, isResultNeeded: boolean) =>
  isResultNeeded
    ? invoke("query-database", text, true)
    : inTurn(() => invoke("query-database", text, false));

const device: Device = {
  open: async () => {},
  queryDatabase: queryThrough(send),

  writeDatabase: (script) =>
    inTurn(async () => {
      try {
        await invoke("query-database", `BEGIN IMMEDIATE;${script}\n;COMMIT;`, false);
      } catch (error) {
        // Nothing is open when it was the shell itself that failed.
        await shell()
          .invoke("query-database", "ROLLBACK;", false)
          .catch(() => {});
        throw error;
      }
    }),

  downloadFiles: (urls, transfer, isPlayer) =>
    fetchFiles(urls, transfer, async (url, content) => {
      const extension = isPlayer ? (/\.\w+$/.exec(url)?.[0].toLowerCase() ?? "") : "";
      const data = await wholeOf(content);
      return { url, guid: uniqueId() + extension, data };
    }),
  writeFiles: (files) => invoke("write-files", files),
  readFiles: (files) => invoke("read-files", files),
  extractZip: (archive, folder = "temp") => invoke("extract-zip", archive, folder),
  importPackage: async () => (await invoke("restore-package")) !== -1,
  deleteFiles: (guids) => invoke("delete-files", guids),
  availableStorageBytes: () => invoke("available-storage-bytes"),

  async deleteAllData() {
    try {
      await invoke("delete-all-data");
    } catch (error) {
      showToast(getLang("delete_db_error_text"));
      throw error;
    }
  },
};

/** The shell's folders, and the names under which it serves them. */
const FOLDERS = { players: "userdir", data: "userdata" };

/** The program in the desktop shell. */
export const host: Host = {
  ...browser,
  device,
  libraries: () => `${base()}/rootdir/libraries/`,
  /** A page that the shell serves cannot load the shell's own files by their path. */
  loadable(address) {
    for (const [folder, served] of Object.entries(FOLDERS)) {
      const [before, ...rest] = address.split(`\\${folder}\\`);
      if (before.startsWith("file:") && rest.length) {
        return `${base()}/${served}/${rest.join(`/${folder}/`).replaceAll("\\", "/")}`;
      }
    }
    return address;
  },
  savesByLink: isServerApp,
  isShared: true,
  refusals: deviceRefusals,
  shell: {
    send: (message) => shell().send("message-from-renderer", message),
    listen: (listener) => shell().on("message-from-main", listener),
  },
};
