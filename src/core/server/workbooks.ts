import { get } from "svelte/store";
import { host } from "../host/host";
import { getLang } from "../language";
import { temporaryUserStore, userStore } from "../stores";
import { showToast } from "../toast";
import { getAPIPath, type OperationName, type Operations, type Sent } from "./api";

const WORKBOOK = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";

/** The operations that answer with a workbook instead of an envelope. */
type WorkbookName = {
  [Name in OperationName]: Operations[Name]["gives"] extends Blob ? Name : never;
}[OperationName];

/** Asks the server for a workbook and saves it; rejects when no reply came. */
export async function saveWorkbook<Name extends WorkbookName>(
  operation: Name,
  fields: Sent<Name>,
  fileName: string,
): Promise<void> {
  const token = get(temporaryUserStore)?.auth_token || get(userStore)?.auth_token;
  const reply = await fetch(getAPIPath(operation), {
    method: "POST",
    headers: {
      "Content-Type": "application/json; charset=utf-8",
      Authorization: `Bearer ${token}`,
    },
    body: JSON.stringify(fields),
  });
  if (reply.status !== 200) return showToast(getLang("system_error"));
  const content = new Blob([await reply.arrayBuffer()], { type: WORKBOOK });
  await host.save(content, fileName).catch((error) => console.warn("Not saved:", error));
}
