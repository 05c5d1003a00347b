import type { Row } from "../../core/host/host";
import type { Id, UserSession } from "../../core/records";
import type { OperationName, ReplyTo, Sent } from "../../core/server/api";
import type { apis } from "../../core/server/operations";
import { dbConn } from "../database/connection";
import { type Parameters, withNulls } from "../database/statements";

/** For whom the device answers. `prole` is 0 for a learner and 1 for everybody else. */
export type Person = Pick<UserSession, "user_id" | "institution_id" | "school_family_id"> & {
  prole?: 0 | 1;
};

type Reply = { data: unknown; error_code?: number };
type Answer<Name> = Name extends OperationName
  ? (
      fields: Sent<Name>,
      person: Person,
    ) => Promise<Omit<ReplyTo<Name>, "error_code"> & { error_code?: number }>
  : // Nobody has said yet what the operation sends.
    // eslint-disable-next-line @typescript-eslint/no-explicit-any
    (fields: any, person: Person) => Promise<Reply>;

/** Server operations by their names, as this device answers them; success needs no code. */
export type Answers = { [Name in keyof typeof apis]?: Answer<Name> };

/** The rows of one statement, as pages read them. */
export async function read<Found extends Row = Row>(
  sql: string,
  parameters?: Parameters,
): Promise<Found[]> {
  return withNulls(await dbConn.query<Found>(sql, parameters));
}

type Page = { size: number; page: Id; order: string };

/** One page of what a statement finds; pages count from 1. */
export async function readPage<Found extends Row>(
  select: string,
  { size, page, order }: Page,
  parameters: Parameters,
): Promise<{ result: Found[]; total_pages: number }> {
  const skipped = (Math.max(Number(page) || 1, 1) - 1) * size;
  const [[{ total }], rows] = await dbConn.query(
    `SELECT count(*) AS total FROM (${select});
     ${select} ORDER BY ${order} LIMIT ${size} OFFSET ${skipped};`,
    parameters,
    true,
  );
  return { result: withNulls(rows) as Found[], total_pages: Math.ceil(Number(total) / size) };
}

/** The condition that all the others hold; those that are not asked for are left out. */
export const all = (...conditions: (string | false | "" | undefined)[]) =>
  conditions.filter(Boolean).join(" AND ");

/** Whether a column holds a text anywhere, whatever the case of its Latin letters. */
export const contains = (column: string, parameter: string) =>
  `instr(lower(${column}), lower(@${parameter})) > 0`;
