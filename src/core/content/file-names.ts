import { imageViewable, onlineViewable, pdfViewable } from "./content-types";

/** What names and addresses of files say. */

/** Of a stored file either the name or the address may be missing. */
type Stored = string | null | undefined;

const withoutQuery = (address: Stored) => (address ?? "").split(/[#?]/)[0];

/** "PDF" for "report.PDF?x=1"; the whole text when it has no dot. */
export function getFileExtension(address: Stored): string {
  return withoutQuery(address).split(".").at(-1)!.trim();
}

/** The last part of an address, or its host. */
export function getFileName(address: string): string {
  return withoutQuery(address).split("/").at(-1) || new URL(address).hostname;
}

/** The same as people know it: an address writes most letters as numbers. */
export function getReadableName(address: string): string {
  const name = getFileName(address);
  try {
    return decodeURIComponent(name);
  } catch {
    // A "%" that encodes nothing belongs to the name.
    return name;
  }
}

const lastDot = (name: string) => Math.max(name.lastIndexOf("."), 0);

export const removeExtension = (name: string) => name.slice(0, lastDot(name));

/** With its dot; the whole name when there is none. */
export const getExtension = (name: string) => name.slice(lastDot(name));

function kindIn(extensions: readonly string[]) {
  return (name: string) => extensions.find((entry) => entry === getExtension(name).toLowerCase());
}

export const isViewAble = kindIn(onlineViewable);
export const isPdfViewable = kindIn(pdfViewable);
export const isImageViewable = kindIn(imageViewable);

const FILE_ADDRESS =
  /https?:\/\/[^\s"<>]+\.(jpeg|jpg|png|gif|bmp|mp3|wav|mp4|webm|avi|pdf|xlsx|xls|docx|doc|txt|csv|pptx|ppt|bin|zip|odt|json)/gi;

/** The values of JSON text, each on its own line; any other text as it is. */
function readable(text: string): string {
  const values: string[] = [];
  try {
    JSON.parse(text, (_key, value) => {
      if (typeof value === "string") values.push(value);
    });
    return values.join("\n");
  } catch {
    return text;
  }
}

/** Every address of a media or document file in a text, once. */
export function extractPaths(text: string | null | undefined): string[] {
  return text ? [...new Set(readable(text).match(FILE_ADDRESS))] : [];
}
