import { extractPaths, getFileExtension } from "../../core/content/file-names";
import { convertToBlob } from "../../core/host/files";
import type { StoredFile } from "../../core/host/host";
import { dbConn } from "../database/connection";
import { read } from "./answer";

/** Files of the content, which lie on this device and are known by their address elsewhere. */

export async function findFile(url: string | undefined): Promise<StoredFile | undefined> {
  const [file] = await read<StoredFile>("SELECT url, guid FROM files WHERE url = @url;", { url });
  return file;
}

export const extensionOf = ({ url }: StoredFile) => getFileExtension(url).toLowerCase();

/** The first file that an item of `content_generic` names. */
export async function fileOfContent(id: string): Promise<StoredFile | undefined> {
  const [item] = await read<{ json_data: string | null }>(
    "SELECT json_data FROM content_generic WHERE id = @id;",
    { id },
  );
  const [url] = extractPaths(item?.json_data);
  return url ? findFile(url) : undefined;
}

/** An address at which a frame can load the file; nothing for a package. */
export async function addressOf(file: StoredFile): Promise<string | undefined> {
  const { data } = await dbConn.loadFilesIntoBrowser([file]);
  return data?.length ? String(await convertToBlob(data[0], extensionOf(file))) : undefined;
}

const escaped = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, "\\$&");

/** JSON text whose files are loaded from this device, as far as they are here. */
export async function localizeFileUrls(text: string): Promise<string> {
  const local = new Map<string, string>();
  for (const url of extractPaths(text)) {
    const file = await findFile(url);
    const address = file && (await addressOf(file));
    if (address) local.set(url, address);
  }
  if (local.size === 0) return text;

  // "a.docx" is no "a.doc" with something behind it.
  const stored = new RegExp(`(${[...local.keys()].map(escaped).join("|")})(?!\\w)`, "g");
  return text.replace(stored, (url) => local.get(url)!);
}
