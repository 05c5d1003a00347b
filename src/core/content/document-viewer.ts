import { isSafeAddress } from "../values/addresses";
import { isImageViewable, isPdfViewable, isViewAble } from "./file-names";
import { CONTENT_HOST, DOCUMENT_VIEWER, OFFICE_VIEWER } from "../settings";

/** Viewers read the address as it stands; only these two characters would cut it off. */
const uncut = (address: string) => address.replaceAll("&", "%26").replaceAll("#", "%23");

/** The address at which a browser shows a document. */
export function viewerAddress(address: string): string {
  if (isImageViewable(address)) return address;
  if (isPdfViewable(address)) return `${CONTENT_HOST}players/pdf/?file=${uncut(address)}`;
  if (isViewAble(address)) {
    return OFFICE_VIEWER ? `${OFFICE_VIEWER}?src=${encodeURIComponent(address)}` : address;
  }
  return DOCUMENT_VIEWER ? `${DOCUMENT_VIEWER}?embedded=true&url=${uncut(address)}` : address;
}

export function openFileInViewer(address: string): void {
  if (isSafeAddress(address)) window.open(viewerAddress(address), "_blank", "noopener");
}

/** The document that a viewer's address shows; nothing when it shows none. */
export function viewedDocument(address: string): string | undefined {
  // A "+" in such an address is a character of the document's name, never a blank.
  const { searchParams } = new URL(address.replaceAll("+", "%2B"), location.href);
  const document = ["file", "src", "url"].map((name) => searchParams.get(name)).find(Boolean);
  return (document ?? (isImageViewable(address) && address)) || undefined;
}
