import { host } from "../host/host";
import { getLang } from "../language";
import { showToast } from "../toast";
import { getAPIPath, type OperationName, type Operations, type Sent } from "./api";
import { gateway } from "./gateway-state";
import { sendSignedIn } from "./service";
import { type RequestFailure, transmit } from "./transport";

const WORKBOOK = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";

/** The operations that answer with a workbook instead of an envelope. */
type WorkbookName = {
  [Name in OperationName]: Operations[Name]["gives"] extends Blob ? Name : never;
}[OperationName];

/**
 * Asks the server for a workbook and saves it; rejects when no reply came. Tells in percent how much has
 * come, where the server says how much there is.
 */
export async function saveWorkbook<Name extends WorkbookName>(
  operation: Name,
  fields: Sent<Name>,
  fileName: string,
  onprogress: (percentage: number) => void = () => {},
): Promise<void> {
  const ask = ({ Authorization }: typeof gateway.header) =>
    transmit({
      method: "post",
      url: getAPIPath(operation),
      headers: { "Content-Type": "application/json; charset=utf-8", Authorization },
      body: JSON.stringify(fields),
      onFileProgress: (part) => onprogress(Math.round(part)),
    }) as Promise<Blob>;
  const reply = await sendSignedIn(gateway.header, ask).catch((failure: RequestFailure) => {
    if (!failure.status) throw failure;
    // Whoever has to sign in again reads that.
    if (!failure.isCancelled) showToast(getLang("system_error"));
  });
  if (!reply) return;
  // A public network answers with its welcome page, and a server that refuses with an envelope.
  const isOther = /^(text\/html|application\/json)/.test(reply.type);
  if (isOther) return showToast(getLang("system_error"));
  const content = new Blob([reply], { type: WORKBOOK });
  await host.save(content, fileName).catch((error) => console.warn("Not saved:", error));
}
