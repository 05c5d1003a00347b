/*
 * Stores the first file of an upload and returns its new address, numbered by the files so far, so
 * equal names get different addresses.
 */
import type { Handlers } from "../operation";
import { perSchool } from "../per-school";

/** What people have uploaded, by its address. */
export const uploads = perSchool(() => new Map<string, File>());

export const handlers: Handlers = {
  upload({ params, school }) {
    const [file] = [params.file].flat();
    const files = uploads(school);
    const file_path = `/demo/uploads/${files.size + 1}/${encodeURIComponent(file.name)}`;
    files.set(file_path, file);
    return { file_path };
  },
};
