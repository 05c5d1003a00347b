import { showToast } from "../toast";
import {
  type CallArguments,
  callWebAPI,
  type Fields,
  type OperationName,
  type Operations,
  operations,
  type ReplyTo,
  type Sent,
} from "./api";
import { goesOnWithoutServer, isServerThere } from "./offline";
import { usualText } from "./refusals";
import { RequestFailure } from "./transport";

/** What a server sends for a person or class without results lacks any of its fields. */
export type Given<Name extends OperationName> = Partial<Operations[Name]["gives"]>;
type RowsOf<Name extends OperationName> = Extract<Operations[Name]["gives"], unknown[]>;

/**
 * A phone that finds the server out of reach goes on with what it keeps. What only the server knows
 * stays missing until it is back.
 */
async function askDevice<Name extends OperationName>(
  failure: unknown,
  name: Name,
  fields: CallArguments<Name>[0],
): Promise<ReplyTo<Name>> {
  const isUnanswered = failure instanceof RequestFailure && !failure.status && !failure.isCancelled;
  const isForServer = operations[name].isMute || fields?.isMute || fields?.isForcedOnline;
  if (!isUnanswered || isForServer || !goesOnWithoutServer() || (await isServerThere()))
    throw failure;
  const asked = { ...fields, isPressed: true } as Fields<OperationName>;
  return (await callWebAPI<OperationName>(name, asked)) as ReplyTo<Name>;
}

/**
 * The one way to read from the server: its reply, or nothing after a failure or a refusal, of which
 * people have been told. A page shows then that something is missing, and no empty list or 0.
 */
export async function askForReply<Name extends OperationName>(
  name: Name,
  ...sent: CallArguments<Name>
): Promise<ReplyTo<Name> | undefined> {
  try {
    const reply = await callWebAPI(name, ...sent).catch((failure) =>
      askDevice(failure, name, sent[0]),
    );
    const { isRefusal, isMute } = operations[name];
    if (!isRefusal(reply.error_code, reply.data)) return reply;
    if (!isMute && !sent[0]?.isMute) showToast(usualText(reply));
  } catch (failure) {
    // Of what got no reply the service has told.
    console.warn(name, failure);
  }
}

/** What an operation gives, however little. */
export async function ask<Name extends OperationName>(
  name: Name,
  ...sent: CallArguments<Name>
): Promise<Given<Name> | undefined> {
  const reply = await askForReply(name, ...sent);
  return reply && ((reply.data ?? {}) as Given<Name>);
}

/** Without any rows, an operation that gives a list may give anything else. */
const asRows = <Name extends OperationName>(data: unknown) =>
  (Array.isArray(data) ? data : []) as RowsOf<Name>;

/** The rows of a whole reply. */
export const rowsOf = <Name extends OperationName>({ data }: ReplyTo<Name>) => asRows<Name>(data);

/** The same for an operation that gives a list alone. */
export async function askForRows<Name extends OperationName>(
  name: Name,
  ...sent: CallArguments<Name>
): Promise<RowsOf<Name> | undefined> {
  const data = await ask(name, ...sent);
  return data && asRows<Name>(data);
}

type Page<Row> = { result: Row[]; total_pages: number };
type PagedName = {
  [Name in OperationName]: Operations[Name]["gives"] extends Page<unknown> ? Name : never;
}[OperationName];
type PagedRow<Name extends PagedName> = Operations[Name]["gives"]["result"][number];

/** The same for an operation that gives its list page by page. */
export async function askForPage<Name extends PagedName>(
  name: Name,
  ...sent: CallArguments<Name>
): Promise<{ rows: PagedRow<Name>[]; total_pages: number } | undefined> {
  const data: Partial<Page<PagedRow<Name>>> | undefined = await ask(name, ...sent);
  return data && { rows: data.result ?? [], total_pages: data.total_pages ?? 1 };
}

/** The server doesn't tell, and won't at the next press either. */
export class Untold extends Error {}

/**
 * For `send`, which looks whether something has arrived though its reply was lost: says nothing to
 * anybody, and rejects when nobody can tell.
 */
export async function lookUp<Name extends OperationName>(
  name: Name,
  fields: Sent<Name>,
): Promise<Given<Name>> {
  // A device that answers in the server's place knows nothing of it, and what it lacks seems deleted.
  const asked = { ...fields, isMute: true, isForcedOnline: true };
  const reply = await callWebAPI<OperationName>(name, asked);
  const { isRefusal } = operations[name];
  if (isRefusal(reply.error_code, reply.data))
    throw new Untold(`${name} was refused with ${reply.error_code}.`);
  return (reply.data ?? {}) as Given<Name>;
}

/** The same for an operation that gives a list alone. */
export const lookUpRows = async <Name extends OperationName>(name: Name, fields: Sent<Name>) =>
  asRows<Name>(await lookUp(name, fields));
