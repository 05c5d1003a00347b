import type { Device, StoredContent } from "../../core/host/host";
import { uniqueId } from "../../core/values/unique-id";
import { unpack } from "../package";
import { fetchFiles, wholeOf } from "../transfer";

/**
 * The phone's file store, in the private storage of the web view: "data" holds what was downloaded,
 * "players" the content players, "temp" the package that was opened last. A stored file is known by
 * its address in the store, `file:///data/…`; frames load it from /device/, which `device-files.js`
 * answers.
 */
const NATIVE = "file:///";
const LOADABLE = "/device/";
const FOLDERS = ["data", "players", "temp"];

const storage = async () =>
  (await navigator.storage.getDirectory()).getDirectoryHandle("files", { create: true });

const loadable = (path: string) =>
  location.origin + LOADABLE + path.split("/").map(encodeURIComponent).join("/");

/** The place in the store that either kind of address names. */
function pathOf(address: string): string {
  if (address.startsWith(NATIVE)) return address.slice(NATIVE.length);
  const [, path] = address.split(location.origin + LOADABLE);
  return path === undefined ? "" : decodeURIComponent(path);
}

async function folderOf(path: string, create = false): Promise<FileSystemDirectoryHandle> {
  let folder = await storage();
  for (const name of path.split("/").slice(0, -1)) {
    folder = await folder.getDirectoryHandle(name, { create });
  }
  return folder;
}

const nameIn = (path: string) => path.slice(path.lastIndexOf("/") + 1);

async function remove(path: string): Promise<void> {
  await (await folderOf(path)).removeEntry(nameIn(path), { recursive: true });
}

/** Writes a file as its content comes; one that does not come whole leaves nothing behind. */
async function write(path: string, fill: (file: WritableStream) => Promise<unknown>) {
  const folder = await folderOf(path, true);
  const file = await folder.getFileHandle(nameIn(path), { create: true });
  try {
    await fill(await file.createWritable());
  } catch (error) {
    await folder.removeEntry(nameIn(path));
    throw error;
  }
}

async function open(archive: StoredContent): Promise<Blob> {
  if (typeof archive !== "string") return new Blob([archive]);
  const path = pathOf(archive);
  if (path) return (await (await folderOf(path)).getFileHandle(nameIn(path))).getFile();
  const reply = await fetch(archive);
  if (!reply.ok) throw new Error(`Failed to fetch: ${reply.status} ${reply.statusText}`);
  return reply.blob();
}

export const files = {
  downloadFiles(urls, transfer, isPlayer) {
    return fetchFiles(
      urls,
      transfer,
      async (url, content) => {
        const extension = /\.\w+$/.exec(url)?.[0].toLowerCase() ?? "";
        const path = `data/${uniqueId()}${extension}`;
        const guid = NATIVE + path;
        if (isPlayer) {
          return { url, guid, data: await wholeOf(content) };
        }
        await write(path, async (file) => {
          const writer = file.getWriter();
          try {
            for await (const piece of content) await writer.write(piece);
            await writer.close();
          } catch (error) {
            await writer.abort();
            throw error;
          }
        });
        return { url, guid };
      },
      async ({ guid, data }) => data || remove(pathOf(guid)),
    );
  },

  readFiles: async (stored) => stored.map(({ guid }) => loadable(pathOf(guid))),

  async extractZip(archive, folder = "temp") {
    const content = await open(archive);
    // Pages of the package before would be taken for pages of this one.
    await remove(folder).catch(() => {});
    const page = await unpack(content, (place, entry) =>
      write(`${folder}/${place}`, (file) => entry.getData(file)),
    );
    return page && loadable(`${folder}/${page}`);
  },

  async deleteFiles(guids) {
    for (const guid of guids) {
      await remove(pathOf(guid)).catch(({ name }) => {
        throw new Error(
          name === "NotFoundError"
            ? `File not found: ${guid}`
            : `Failed to delete ${guid}: ${name}`,
        );
      });
    }
  },
} satisfies Partial<Device>;

export async function emptyStore(): Promise<void> {
  for (const folder of FOLDERS) await remove(folder).catch(() => {});
}

/** Lets frames load what is stored here. */
export async function serveFiles(): Promise<void> {
  await navigator.serviceWorker.register("/device-files.js", { scope: LOADABLE });
}
