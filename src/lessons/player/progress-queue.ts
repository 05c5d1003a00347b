import { derived, get } from "svelte/store";
import { byItself, callWebAPI, type Sent } from "../../core/server/api";
import { rowsOf } from "../../core/server/ask";
import { isAnsweredHere } from "../../core/server/offline";
import { gateway } from "../../core/server/gateway-state";
import { type UnsentReport, unsentProgress, userStore } from "../../core/stores";
import { readList } from "../../core/values/lists";
import { uniqueId } from "../../core/values/unique-id";
import { type ModuleTrackingEntry, withProgressOf } from "./assignment-tracking";

/**
 * The online road of a learner's progress. Every report stays on this device until the server has
 * answered it, also over a reload or a sign-out; only the session of its learner sends it. Reports
 * of one content go in their order; one that fails holds up no other content's.
 */

type ProgressOperation = "set_module_status" | "module_time_save" | "set_assignment_module_status";

/** After this long a report counts as waiting: a line may be dead and not say so for minutes. */
const PATIENCE = 10_000;
const FIRST_PAUSE = 5_000;
const LONGEST_PAUSE = 60_000;

/** The device's database sends its own progress, with the synchronisation. */
const isDeviceAnswering = () => get(isAnsweredHere);

function isOwn({ user_id }: UnsentReport): boolean {
  const learner = gateway.user_data;
  return learner?.prole === 0 && String(learner.user_id) === user_id;
}

const contentOf = ({ fields }: UnsentReport) => fields.content_id ?? fields.assignment_id;

/** As they are now. Storage would drop a field without a value, and the server asks for all. */
function asStored(fields: object): UnsentReport["fields"] {
  const entries = Object.entries(fields).map(([name, value]) => [name, value ?? null]);
  return JSON.parse(JSON.stringify(Object.fromEntries(entries)));
}

/** What the server answers; nothing when no reply came. */
const answerOf = (name: ProgressOperation, fields: Sent<ProgressOperation>) =>
  byItself(() => callWebAPI(name, fields)).then(
    ({ error_code }) => error_code,
    () => undefined,
  );

/** Those who wait to hear what became of their report. */
const callers = new Map<string, (error_code?: number) => void>();

function tell(id: string, error_code?: number) {
  callers.get(id)?.(error_code);
  callers.delete(id);
}

/**
 * Tells the server how far the learner is. Resolves with the reply's `error_code`, or with nothing
 * when the report has to wait for the connection.
 */
export async function reportProgress<Name extends ProgressOperation>(
  name: Name,
  fields: Sent<Name>,
): Promise<number | undefined> {
  if (isDeviceAnswering()) return answerOf(name, fields);
  const report: UnsentReport = {
    id: uniqueId(),
    user_id: String(get(userStore).user_id),
    name,
    fields: asStored(fields),
  };
  const answer = new Promise<number | undefined>((resolve) => callers.set(report.id, resolve));
  setTimeout(() => tell(report.id), PATIENCE);
  unsentProgress.update((reports) => [...reports, report]);
  sendProgress();
  return answer;
}

let rounds = Promise.resolve();
let retry: ReturnType<typeof setTimeout> | undefined;
let pause = FIRST_PAUSE;

/** Sends what waits, after what is being sent. */
function sendProgress(): void {
  clearTimeout(retry);
  rounds = rounds.then(() => {
    // Of several windows one sends at a time. Not every browser and page has locks.
    const { locks } = navigator;
    return locks ? locks.request("progress", sendAll).catch(sendAll) : sendAll();
  });
}

async function sendAll(): Promise<void> {
  const failed = new Set<unknown>();
  const isNext = (report: UnsentReport) => isOwn(report) && !failed.has(contentOf(report));
  for (;;) {
    const report = isDeviceAnswering() ? undefined : get(unsentProgress).find(isNext);
    if (!report) break;
    const error_code = await send(report);
    if (error_code === undefined) failed.add(contentOf(report));
    else unsentProgress.update((reports) => reports.filter(({ id }) => id !== report.id));
    tell(report.id, error_code);
  }

  for (const id of callers.keys()) tell(id);
  if (failed.size === 0) {
    pause = FIRST_PAUSE;
    return;
  }
  retry = setTimeout(sendProgress, pause);
  pause = Math.min(pause * 2, LONGEST_PAUSE);
}

async function send(report: UnsentReport): Promise<number | undefined> {
  const { id, name, fields } = report;
  // People hear of a lost connection once, not at every further try.
  const manner = !callers.has(id) && { isMute: true };
  const sent = { ...fields, ...manner } as Sent<ProgressOperation>;
  if ("tracking_data" in sent) {
    // The list is saved as a whole: another window or device may have saved a newer one meanwhile.
    const { assignment_id } = sent;
    const asked = { assignment_id, ...manner };
    const found = await byItself(() => callWebAPI("assignment_tracking_data", asked)).catch(
      () => undefined,
    );
    // Its learner may have signed out meanwhile, and somebody else be there.
    if (!found || !isOwn(report)) return;
    const [row] = rowsOf<"assignment_tracking_data">(found);
    const saved = readList<ModuleTrackingEntry>(row?.tracking_data);
    sent.tracking_data = withProgressOf(sent.tracking_data, saved);
  }
  return answerOf(name as ProgressOperation, sent);
}

/** The server has not heard yet of everything that the learner did. */
export const isProgressWaiting = derived([unsentProgress, userStore], ([reports]) =>
  reports.some(isOwn),
);

/** The learner's reports of an operation that the server has not answered, oldest first. */
export function waitingReports<Name extends ProgressOperation>(name: Name): Sent<Name>[] {
  return get(unsentProgress)
    .filter((report) => report.name === name && isOwn(report))
    .map(({ fields }) => fields as Sent<Name>);
}

/** Sends what waited, now and whenever the connection is back; returns what ends it. */
export function keepSendingProgress(): () => void {
  addEventListener("online", sendProgress);
  sendProgress();
  return () => {
    removeEventListener("online", sendProgress);
    clearTimeout(retry);
  };
}
