import { get, writable } from "svelte/store";
import { SvelteMap } from "svelte/reactivity";
import { type Deletable, rememberGone } from "../gone";
import { getLang, type TextKey } from "../language";
import { persist, session } from "../persist";
import { userStore } from "../stores";
import { showToast, withdrawFault } from "../toast";
import {
  callWebAPI,
  type Fields,
  type OperationName,
  operations,
  type ReplyTo,
  type Sent,
} from "./api";
import { type Given, Untold } from "./ask";
import { usualText } from "./refusals";
import { API_SERVICE, rememberSession } from "./service";
import { RequestFailure } from "./transport";

type Manner<Name extends OperationName> = {
  /** The key of what is said once it is done. */
  done?: TextKey;
  /** What is said of a refusal, where that is not the usual. */
  refusal?: (reply: ReplyTo<Name>) => string | void;
  /**
   * Looks for what was sent, which may have arrived though its reply was lost. Resolves with true, or
   * with what the reply would have given; rejects when nobody can tell. What may be done twice needs
   * none.
   */
  find?: (fields: Sent<Name>) => Promise<Given<Name> | boolean | undefined>;
  /**
   * For something new, in place of `find`: all that are like it, each told by its id alone. Asked for
   * before it is sent, too, since somebody may have a namesake.
   */
  alike?: (fields: Sent<Name>) => Promise<Given<Name>[]>;
  /** What makes it the same when it is sent again; else all of its fields. */
  about?: unknown;
  /** What it takes away for good: `isGone` tells the pages that were about it. */
  deletes?: Deletable;
  /** What it changes, where people can change that again meanwhile: the last change has to stay. */
  changes?: string | number;
  /** What was written outlives the page, as a draft; so does the way to look for it then. */
  isDraft?: boolean;
  onUploadProgress?: (percentage: number) => void;
};

const onTheirWay = new SvelteMap<string, Promise<unknown>>();
/** The newest change to each thing; the next one waits for it. */
const changes: Record<string, Promise<unknown> | undefined> = {};

type Unanswered<Name extends OperationName> = {
  sent: Fields<Name>;
  /** What was like it before, as JSON texts. */
  known: string[];
  at: number;
  /** That of the press: the page's next one may take what has arrived for something older. */
  find?: Manner<Name>["find"];
};
/** Whoever waits long makes the page anew, finds the draft there and presses once more. */
const unansweredDrafts = persist(
  writable<Record<string, Unanswered<never> | undefined>>({}),
  session,
  "unanswered",
);
const REMEMBERED = 10 * 60_000;
/** What got no reply, and may have arrived. */
const unanswered = Object.fromEntries(
  Object.entries(get(unansweredDrafts)).filter(
    ([, draft]) => draft && Date.now() - draft.at < REMEMBERED,
  ),
);

/** Of whose failure people have been told last. */
let failed: OperationName | undefined;

const PATIENCE = 5000;
/** Whoever waits for a word on what has failed gets it soon, though the line may be dead. */
const soon = <Answer>(answer: Promise<Answer>) =>
  Promise.race([
    answer,
    new Promise<never>((_, reject) => setTimeout(reject, PATIENCE, new Error("No word came."))),
  ]);

/** For buttons that must not open the next question meanwhile. */
export const isSending = (name: OperationName) =>
  [...onTheirWay.keys()].some((deed) => deed.startsWith(`${name} `));

const asText = (_: string, value: unknown) =>
  value instanceof File ? [value.name, value.size, value.lastModified] : value;

/**
 * Has the server do what somebody has pressed a button for: once, however often it is pressed and
 * whatever becomes of the reply. Gives nothing when it isn't done. People have been told why then,
 * and what they typed has to stay.
 */
export function send<Name extends OperationName>(
  name: Name,
  fields: Fields<Name>,
  manner: Manner<Name> = {},
): Promise<ReplyTo<Name> | undefined> {
  const { user_id } = get(userStore);
  const isSameSession = rememberSession();
  const deed = `${name} ${JSON.stringify([user_id, manner.about ?? fields], asText)}`;
  let running = onTheirWay.get(deed) as Promise<ReplyTo<Name> | undefined> | undefined;
  if (!running) {
    const start = () => carryOut(deed, name, fields, manner, isSameSession);
    const changed = manner.changes !== undefined && `${name} ${manner.changes}`;
    const before = changed && changes[changed];
    running = (before ? before.then(start) : start()).finally(() => onTheirWay.delete(deed));
    onTheirWay.set(deed, running);
    if (changed) changes[changed] = running;
  }
  return running;
}

/** The reply even when it is a refusal, for whoever says by themselves what that means. */
export async function sendForAnswer<Name extends OperationName>(
  name: Name,
  fields: Fields<Name>,
  manner: Omit<Manner<Name>, "refusal"> = {},
): Promise<ReplyTo<Name> | undefined> {
  let refused: ReplyTo<Name> | undefined;
  const refusal = (reply: ReplyTo<Name>) => void (refused = reply);
  const reply = await send(name, fields, { ...manner, refusal });
  return reply ?? refused;
}

/** Tells in every case, since somebody waits for it. */
async function carryOut<Name extends OperationName>(
  deed: string,
  name: Name,
  fields: Fields<Name>,
  manner: Manner<Name>,
  isSameSession: () => boolean,
): Promise<ReplyTo<Name> | undefined> {
  const { done, refusal = usualText, deletes } = manner;
  const { isRefusal, isLoader } = operations[name];
  // Also while it is looked for.
  if (isLoader) API_SERVICE.cover(1);
  const tell = (text: string | void, isDone = false) => {
    // Whoever has pressed may have signed out since.
    if (!isSameSession()) return;
    if (!isDone) failed = name;
    showToast(text, isDone);
  };
  // Else it would still lie over what follows when it is done now, perhaps with other words.
  if (failed === name) withdrawFault();
  try {
    const reply = await deliver(deed, name, fields, manner, isSameSession);
    remember(deed, undefined, manner);
    if (isRefusal(reply.error_code, reply.data)) {
      tell(refusal(reply));
      return;
    }
    if (deletes) rememberGone(deletes);
    if (done) tell(getLang(done), true);
    return reply;
  } catch (failure) {
    const { status, isCancelled } = failure as RequestFailure;
    if (isCancelled) return;
    console.warn(name, failure);
    tell(getLang(status ? "server_not_available" : "unable_to_connect"));
  } finally {
    if (isLoader) API_SERVICE.cover(-1);
  }
}

function remember<Name extends OperationName>(
  deed: string,
  one: Unanswered<Name> | undefined,
  { isDraft }: Manner<Name>,
) {
  const kept = one as Unanswered<never> | undefined;
  if (kept) unanswered[deed] = kept;
  else delete unanswered[deed];
  if (isDraft) unansweredDrafts.update((all) => ({ ...all, [deed]: kept }));
}

async function deliver<Name extends OperationName>(
  deed: string,
  name: Name,
  fields: Fields<Name>,
  manner: Manner<Name>,
  isSameSession: () => boolean,
): Promise<ReplyTo<Name>> {
  const { alike, onUploadProgress } = manner;
  /** The reply that it would have got. Rejects when nobody can tell whether it is there. */
  async function lookFor({ sent, known, find = manner.find }: Unanswered<Name>) {
    const found = alike
      ? (await alike(sent)).find((row) => !known.includes(JSON.stringify(row)))
      : await find?.(sent);
    if (found) return { error_code: 0, data: found === true ? {} : found } as ReplyTo<Name>;
  }

  // Forms can be changed meanwhile.
  const sent = { ...fields };
  const before = unanswered[deed] as Unanswered<Name> | undefined;
  // This may take as long as sending does: on a slow line nobody could ever send it again else.
  const earlier = before && (await lookFor(before).catch(unlessUntold));
  if (earlier) return earlier;
  const rows = await alike?.(sent).catch(unlessUntold);
  // Whoever pressed may have signed out meanwhile: it must not go out in the name of the next person.
  if (!isSameSession()) throw new RequestFailure(401, true);
  const known = (rows ?? []).map((row) => JSON.stringify(row));
  const now = { sent, known, at: Date.now(), find: manner.find };
  // Where nobody says what was there before, that would count as new.
  const canBeFound = Boolean(manner.find ?? rows);
  if (canBeFound) remember(deed, now, manner);
  const call = callWebAPI<OperationName>(name, { ...sent, isPressed: true, onUploadProgress });
  return (call as Promise<ReplyTo<Name>>).catch(async (failure: RequestFailure) => {
    const isOver = failure.isCancelled;
    const found = !isOver && canBeFound && (await soon(lookFor(now)).catch(console.warn));
    if (found) return found;
    throw failure;
  });
}

/**
 * What cannot be looked for can be sent all the same. Where the session is over, that does nothing but
 * lead to the sign-in.
 */
function unlessUntold(failure: unknown): undefined {
  const isRefused = failure instanceof RequestFailure && failure.status === 401;
  if (!(failure instanceof Untold) && !isRefused) throw failure;
}
