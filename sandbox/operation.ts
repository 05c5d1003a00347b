import type { OperationName, Operations, ReplyTo } from "../src/core/server/api";
import type { Id } from "../src/core/records";
import type { apis } from "../src/core/server/operations";
import type { School } from "./per-school";
import type { Account } from "./people";

/** What the program says of an operation; only content calls those of which it says nothing. */
type Row<Name> = Name extends OperationName
  ? { sends: Operations[Name]["sends"]; gives: Operations[Name]["gives"]; reply: ReplyTo<Name> }
  : // eslint-disable-next-line @typescript-eslint/no-explicit-any
    { sends: any; gives: unknown; reply: object };

/** One server call as the operation's handler sees it. */
export type Call<Name> = {
  params: Row<Name>["sends"];
  /** Who asks; before the sign-in a `VISITOR`. */
  account: Account;
  /** What the request carried to say so. */
  token: string;
  school: School;
  /** Where the browser found the school, such as "http://localhost:5173". */
  origin: string;
};

/** Who asks, and where. */
export type Asking = Pick<Call<unknown>, "account" | "school">;

type Result<Name> = Row<Name>["gives"] | Envelope<Partial<Row<Name>["reply"]>>;

/** The operations that a file answers, each with its data or with an `Envelope`. */
export type Handlers = {
  [Name in keyof typeof apis]?: (call: Call<Name>) => Result<Name> | Promise<Result<Name>>;
};

/** A reply with more than its data, or with an error code. */
export class Envelope<Fields extends object> {
  constructor(readonly fields: Fields) {}
}

export const refuse = (error_code: number, error_message = "") =>
  new Envelope({ error_code, error_message });

/** One page of a list, as most lists are asked for; pages count from 1. */
export function pageOf<Row>(rows: Row[], page: Id, size: number) {
  const start = (Number(page) - 1) * size;
  return { result: rows.slice(start, start + size), total_pages: Math.ceil(rows.length / size) };
}

/** Whether a list that is searched for a text finds this. */
export const has = (value: string | null | undefined, text: string) =>
  (value ?? "").toLowerCase().includes(text.trim().toLowerCase());
