import { BlobReader, configure, type FileEntry, ZipReader } from "@zip.js/zip.js";

/** The pages with which packages begin; the first that a package has counts. */
const FIRST_PAGES = ["offline/story.html", "story.html", "index.html"];

/** The place of an entry inside its folder; nothing for one that would lie outside. */
function placeOf(name: string): string | undefined {
  const path = name.replaceAll("\\", "/");
  if (/^(\/|[a-z]:)/i.test(path)) return;
  const steps: string[] = [];
  for (const step of path.split("/")) {
    if (step === "..") {
      if (!steps.pop()) return;
    } else if (step && step !== ".") steps.push(step);
  }
  return steps.join("/") || undefined;
}

/**
 * Gives every file of a package to `write`, except for those that would lie outside. Fails when one
 * cannot be written: nobody can use half a package. Resolves with the place of the page to begin with,
 * or with the empty text.
 */
export async function unpack(
  archive: Blob,
  write: (place: string, entry: FileEntry) => Promise<unknown>,
): Promise<string> {
  configure({ useWebWorkers: false });
  const written: string[] = [];
  // A name that leads elsewhere must not cost the other files.
  const reader = new ZipReader(new BlobReader(archive), { filenameValidation: "tolerant" });
  for await (const entry of reader.getEntriesGenerator()) {
    if (entry.directory) continue;
    const place = placeOf(entry.filename);
    if (!place) {
      console.error("Error in zip file:", `"${entry.filename}" lies outside the package.`);
      continue;
    }
    await write(place, entry);
    written.push(place);
  }
  const first = FIRST_PAGES.find((page) => written.includes(page));
  return first ?? written.find((place) => /^[^/]+\.html$/i.test(place)) ?? "";
}
