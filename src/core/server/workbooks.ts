import { host } from "../host/host";
import { getLang } from "../language";
import { showToast } from "../toast";
import { getAPIPath, type OperationName, type Operations, type Sent } from "./api";
import { gateway } from "./gateway-state";

const WORKBOOK = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";

/** The operations that answer with a workbook instead of an envelope. */
type WorkbookName = {
  [Name in OperationName]: Operations[Name]["gives"] extends Blob ? Name : never;
}[OperationName];

/** Tells in percent how much has come, where the server says how much there is. */
async function readContent(reply: Response, onprogress?: (percentage: number) => void) {
  const total = Number(reply.headers.get("Content-Length"));
  const reader = reply.body!.getReader();
  const parts: Uint8Array<ArrayBuffer>[] = [];
  let loaded = 0;
  for (;;) {
    const { done, value } = await reader.read();
    if (done) return new Blob(parts, { type: WORKBOOK });
    parts.push(value);
    loaded += value.length;
    if (total) onprogress?.(Math.min(100, Math.round((loaded / total) * 100)));
  }
}

/** Asks the server for a workbook and saves it; rejects when no reply came. */
export async function saveWorkbook<Name extends WorkbookName>(
  operation: Name,
  fields: Sent<Name>,
  fileName: string,
  onprogress?: (percentage: number) => void,
): Promise<void> {
  const reply = await fetch(getAPIPath(operation), {
    method: "POST",
    headers: {
      "Content-Type": "application/json; charset=utf-8",
      Authorization: String(gateway.header.Authorization),
    },
    body: JSON.stringify(fields),
  });
  // A public network answers with its welcome page, and a server that refuses with an envelope.
  const isOther = /^(text\/html|application\/json)/.test(reply.headers.get("Content-Type") ?? "");
  if (reply.status !== 200 || isOther) return showToast(getLang("system_error"));
  const content = await readContent(reply, onprogress);
  await host.save(content, fileName).catch((error) => console.warn("Not saved:", error));
}
