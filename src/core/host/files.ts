import { isClassroomClient } from "./classroom-server";
import { isSafeAddress } from "../values/addresses";

/** What the program needs of its host to put files down. */
export type HostFiles = {
  /** Offers content for saving under a name; resolves with the place where it went. */
  save(content: Blob, name: string): Promise<string>;
  /** Keeps content for a while; resolves with an address that a frame can load. */
  cache(name: string, content: Blob): Promise<string>;
};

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

/** Addresses of cached content; each holds its content in memory until `cleanBlobs`. */
const cBlobUrls: string[] = [];

export const browserFiles: HostFiles = {
  async save(content, name) {
    const address = URL.createObjectURL(content);
    followLink(address, name);
    // The download reads the address after the click.
    setTimeout(() => URL.revokeObjectURL(address), 60_000);
    return name;
  },
  async cache(_name, content) {
    const address = URL.createObjectURL(content);
    cBlobUrls.push(address);
    return address;
  },
};

let hostFiles = browserFiles;

/** The phone has a save dialog and a cache directory of its own. */
export function useHostFiles(files: HostFiles): void {
  hostFiles = files;
}

export const saveFile = (content: Blob, name: string) => hostFiles.save(content, name);

export function saveFileToCache(name: string, data: BlobPart): Promise<string> {
  return hostFiles.cache(name, new Blob([data]));
}

/** An address for stored content; texts and lists are such addresses already. */
export async function convertToBlob<Data>(data: Data, extension: string): Promise<Data | string> {
  if (isClassroomClient() || typeof data === "string" || Array.isArray(data)) return data;
  return saveFileToCache(`temp.${extension}`, data as BlobPart);
}

export function cleanBlobs(): void {
  cBlobUrls.splice(0).forEach((address) => URL.revokeObjectURL(address));
}
