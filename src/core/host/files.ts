import { isSafeAddress } from "../values/addresses";
import { host } from "./host";

/** Lets the browser download an address, or open it where it may not be saved. */
export function followLink(address: string, name: string): void {
  if (!isSafeAddress(address)) return;
  const link = document.createElement("a");
  link.href = address;
  link.download = name;
  link.target = "_blank";
  link.rel = "noopener";
  link.hidden = true;
  document.body.append(link);
  link.click();
  link.remove();
}

/** Addresses of content that is shown; each holds its content until `cleanBlobs`. */
const cBlobUrls: string[] = [];

export function objectAddress(content: Blob): string {
  const address = URL.createObjectURL(content);
  cBlobUrls.push(address);
  return address;
}

export function cleanBlobs(): void {
  cBlobUrls.splice(0).forEach((address) => URL.revokeObjectURL(address));
}

/** An address for stored content; texts and lists are such addresses already. */
export async function convertToBlob<Data>(data: Data, extension: string): Promise<Data | string> {
  if (typeof data === "string" || Array.isArray(data)) return data;
  return host.show(new Blob([data as BlobPart]), `temp.${extension}`);
}
