import { getLang } from "../core/language";
import {
  callWebAPI,
  type OperationName,
  type Operations,
  replyOf,
  type Sent,
} from "../core/server/api";
import { showToast } from "../core/toast";

/** Days as "YYYY-MM-DD". */
export type Period = { start_date: string; end_date: string };

/** What a server sends for a person or class without results lacks any of its fields. */
type Told<Name extends OperationName> = Partial<Operations[Name]["gives"]>;

/** The reports about schools refuse with codes above 0, all others with codes below it. */
export const ABOVE = (code: number) => code > 0;
const BELOW = (code: number) => code < 0;

/** What a report says, however little; nothing after a failure, of which the user has been told. */
export async function load<Name extends OperationName>(
  name: Name,
  fields: Sent<Name>,
  isRefusal = BELOW,
): Promise<Told<Name> | undefined> {
  const reply = await replyOf(callWebAPI<OperationName>(name, fields));
  if (!reply) return;
  if (!isRefusal(reply.error_code)) return (reply.data ?? {}) as Told<Name>;
  showToast(getLang("system_error"));
}

type RowsOf<Name extends OperationName> = Extract<Operations[Name]["gives"], unknown[]>;

/** The same for an operation that gives a list alone; without any rows it may give anything else. */
export async function loadRows<Name extends OperationName>(
  name: Name,
  fields: Sent<Name>,
  isRefusal = BELOW,
): Promise<RowsOf<Name> | undefined> {
  const rows = await load(name, fields, isRefusal);
  return rows && ((Array.isArray(rows) ? rows : []) as RowsOf<Name>);
}
