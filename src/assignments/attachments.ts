import { getFileExtension, getReadableName } from "../core/content/file-names";
import type { Attachment } from "../core/records";
import { webAddress } from "../core/values/addresses";
import { readList } from "../core/values/lists";

/** A run of the characters of a web address, a dot, and what may stand behind it. */
const LINK = /[-\w@:%.+~#=]{1,256}\.[a-z\d()]{1,6}\b/i;

function titleOf(address: string): string {
  try {
    return getReadableName(address);
  } catch {
    return address;
  }
}

/** What lies at an address that the server gave for a file, or that a post holds. */
export const attachmentAt = (url: string): Attachment => ({
  type: getFileExtension(url),
  url,
  title: titleOf(url),
});

/** A link as somebody has typed it; nothing for a text that would lead nowhere. */
export function typedLink(text: string): Attachment | undefined {
  // A leading slash would make it an address of this program.
  const url = LINK.test(text) && webAddress(text.replace(/^[\s/]+/, ""));
  return url ? { type: "link", url, title: titleOf(url) } : undefined;
}

/** The addresses that a post holds, as JSON text; none in a damaged one. */
export const attachedAddresses = (text: string | null | undefined): string[] =>
  readList(text).map(String);
