import type { apis } from "../src/core/server/operations";
import type { ApiReply } from "../src/core/records";
import type { Account } from "./accounts";

/** One server call as an operation's handler sees it. */
export type Call = {
  // Handlers read the fields that their operation's callers send.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  params: Record<string, any>;
  /** Who asks; operations without authentication know nobody. */
  account?: Account;
};

/** The data of a successful reply, or a whole envelope from `refuse` or `envelope`. */
export type Handler = (call: Call) => unknown;
export type Operations = Partial<Record<keyof typeof apis, Handler>>;

const ENVELOPE = Symbol("envelope");

/** A reply with more than its data, or with an error code. */
export function envelope(fields: Partial<ApiReply> & Record<string, unknown>) {
  return { [ENVELOPE]: true, error_code: 0, error_message: "", data: [], ...fields };
}

export const refuse = (error_code: number, error_message = "") =>
  envelope({ error_code, error_message, data: {} });

/** The envelope around what a handler returns. */
export function toReply(result: unknown): unknown {
  const isWhole = typeof result === "object" && result !== null && ENVELOPE in result;
  return isWhole ? result : { error_code: 0, error_message: "", data: result };
}
