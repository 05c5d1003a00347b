import { viewedDocument } from "./document-viewer";
import { getReadableName } from "./file-names";
import { followLink } from "../host/files";
import { host } from "../host/host";
import { getLang } from "../language";
import { showToast } from "../toast";

/** Files that the program fetches, and those that a person takes away. */

async function fetchFile(address: string): Promise<Response> {
  const reply = await fetch(address);
  if (reply.status === 200) return reply;
  console.error("Request failed with status:", reply.status);
  throw new Error(`Request failed with status: ${reply.status}`);
}

export async function getJSON<Data = unknown>(address: string): Promise<{ data: Data }> {
  const reply = await fetchFile(address);
  return { data: await reply.json() };
}

/** The name inside an address; an encoded path in it must not choose the folder. */
const savedName = (address: string) => getReadableName(address).split(/[/\\]/).at(-1) || "document";

/**
 * Saves a document: by a link where the address is the file itself, else by fetching what the
 * viewer's address shows.
 */
export async function downloadDocument(
  address: string,
  name = "",
  isForcedLink = false,
  extension = "",
): Promise<void> {
  if (host.savesByLink || isForcedLink) {
    followLink(address, `${name}.${extension}`);
    return;
  }
  const document = viewedDocument(address);
  if (!document) throw new Error("The address names no document");
  const fileName = savedName(document);

  let content: Blob;
  try {
    content = await (await fetchFile(document)).blob();
  } catch (error) {
    console.error("Error downloading PDF:", error);
    // A browser may open a document that the page itself may not read.
    if (host.device) showToast(getLang("unable_to_connect"));
    else followLink(document, fileName);
    return;
  }
  try {
    console.log("The file has been successfully saved to", await host.save(content, fileName));
  } catch (error) {
    console.warn(error);
  }
}

/** Saves a file that comes with the program. */
export async function sampleExportToExcel({ path, name }: { path: string; name: string }) {
  const reply = await fetchFile(path);
  await host.save(await reply.blob(), name);
}

/** The sample workbook of the user import. */
export const EXPORT_USERS_SAMPLE = {
  name: "sample_users_quillmoor.xlsx",
  path: "/sample_files/sample_users_quillmoor.xlsx",
};

/** Copies of chosen files, for a field that is emptied before they are sent. */
export function convertToBinary(chosen: FileList | File[] | File): File[] {
  const files = chosen instanceof File ? [chosen] : [...chosen];
  return files.map((file) => new File([file], file.name, { type: file.type }));
}
