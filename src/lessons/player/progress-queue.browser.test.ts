import { get } from "svelte/store";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { letDeviceAnswer } from "../../core/server/answering.fixture";
import { API_SERVICE } from "../../core/server/service";
import { logoutUser } from "../../core/session/session";
import { unsentProgress, userStore } from "../../core/stores";
import {
  isProgressWaiting,
  keepSendingProgress,
  reportProgress,
  waitingReports,
} from "./progress-queue";

const place = { lesson_guid: "L", cms_course_id: undefined, class_id: 5 };
const report = (content_id: number, content_status: number) =>
  reportProgress("set_module_status", { ...place, content_id, content_status });

/** What arrived, as "content status". */
let heard: string[];
/** What becomes of a report: its `error_code`, or nothing on a lost connection. */
let answer: (content_id: unknown) => number | undefined | Promise<number>;
let stop: () => void;

const signIn = (user_id: number, active_role = "learner") =>
  userStore.set({ user_id, active_role, auth_token: `T${user_id}` });

beforeEach(() => {
  heard = [];
  answer = () => 0;
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  vi.spyOn(API_SERVICE, "request").mockImplementation(async ({ params, header }) => {
    const error_code = await answer(params.content_id);
    if (error_code === undefined) throw new Error("No reply came.");
    const { content_id, content_status } = params;
    heard.push(`${content_id} ${content_status} ${String(header.Authorization).slice(7)}`);
    return { error_code, data: {} as never };
  });
  unsentProgress.set([]);
  signIn(1);
  stop = keepSendingProgress();
});
afterEach(() => {
  stop();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const isBack = () => vi.waitFor(() => expect(get(isProgressWaiting)).toBe(false));

test("what found no connection arrives in its order, once, when it is back", async () => {
  answer = () => undefined;
  expect([await report(31, 1), await report(31, 2), await report(32, 1)]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  expect(JSON.parse(localStorage.progress)).toHaveLength(3);
  // The program is loaded again.
  unsentProgress.set(JSON.parse(localStorage.progress));

  answer = () => 0;
  dispatchEvent(new Event("online"));
  dispatchEvent(new Event("online"));
  expect(await report(32, 2)).toBe(0);
  expect(heard).toEqual(["31 1 T1", "31 2 T1", "32 1 T1", "32 2 T1"]);
  expect(localStorage.progress).toBe("[]");
});

test("nobody hears of a connection that is back: it is tried now and then", async () => {
  answer = () => undefined;
  await report(31, 2);
  answer = () => 0;
  vi.advanceTimersByTime(5000);
  await isBack();
  expect(heard).toEqual(["31 2 T1"]);
});

test("only the learner who made a report sends it, also after a sign-out", async () => {
  answer = () => undefined;
  await report(31, 2);
  logoutUser();
  answer = () => 0;
  signIn(2);
  expect(waitingReports("set_module_status")).toEqual([]);
  expect(await report(40, 1)).toBe(0);
  signIn(1, "teacher");
  dispatchEvent(new Event("online"));
  await Promise.resolve();
  expect(JSON.parse(localStorage.progress)).toHaveLength(1);

  signIn(1);
  dispatchEvent(new Event("online"));
  await isBack();
  expect(heard).toEqual(["40 1 T2", "31 2 T1"]);
});

test("a report that the server fails on holds up that content alone", async () => {
  answer = (content_id) => (content_id === 31 ? undefined : 0);
  await report(31, 1);
  expect([await report(32, 1), await report(31, 2)]).toEqual([0, undefined]);
  expect(heard).toEqual(["32 1 T1"]);
});

test("an assignment's progress undoes nothing that was done in another window", async () => {
  const entry = (id: string, content_status: number) => ({
    ...{ module_unique_identifier: id, cms_content_id: 1, content_type: "mcq" },
    content_status,
  });
  const saved: unknown[] = [];
  vi.mocked(API_SERVICE.request).mockImplementation(async ({ api, params }) => {
    if (api.endsWith("save")) saved.push(params.tracking_data);
    const tracking_data = JSON.stringify([entry("a", 2), entry("b", 1)]);
    return { error_code: 0, data: [{ tracking_data }] as never };
  });
  const tracking_data = [entry("a", 0), entry("b", 2), entry("c", 1)];
  await reportProgress("set_assignment_module_status", { assignment_id: 7, tracking_data });
  expect(saved).toEqual([[entry("a", 2), entry("b", 2), entry("c", 1)]]);
});

test("an assignment's progress waits for its learner who signs out while it is looked up", async () => {
  let arrive: (() => void) | undefined;
  const saved = vi.fn();
  vi.mocked(API_SERVICE.request).mockImplementation(async ({ api }) => {
    if (api.endsWith("save")) saved();
    else await new Promise<void>((resolve) => (arrive = resolve));
    return { error_code: 0, data: [] as never };
  });
  const name = "set_assignment_module_status";
  const answer = reportProgress(name, { assignment_id: 7, tracking_data: [] });
  await vi.waitFor(() => expect(arrive).toBeDefined());
  signIn(2);
  arrive!();
  expect(await answer).toBeUndefined();
  expect(saved).not.toHaveBeenCalled();
  signIn(1);
  expect(waitingReports(name)).toHaveLength(1);
});

test("a line that is dead and does not say so keeps nobody waiting", async () => {
  let arrive: ((error_code: number) => void) | undefined;
  answer = () => new Promise((resolve) => (arrive = resolve));
  const waiting = report(31, 2);
  await vi.waitFor(() => expect(arrive).toBeDefined());
  vi.advanceTimersByTime(10_000);
  expect(await waiting).toBeUndefined();
  arrive!(0);
  await isBack();
  expect(heard).toEqual(["31 2 T1"]);
});

test("a browser that forbids locks sends all the same", async () => {
  vi.spyOn(navigator.locks, "request").mockRejectedValue(new DOMException("", "SecurityError"));
  expect(await report(31, 2)).toBe(0);
});

test("a refusal is an answer", async () => {
  answer = () => -1;
  expect(await report(31, 2)).toBe(-1);
  expect(get(unsentProgress)).toEqual([]);
});

test("what the device's database answers never waits here", async () => {
  letDeviceAnswer(true);
  await report(31, 2);
  letDeviceAnswer(false);
  expect([heard, get(unsentProgress)]).toEqual([[], []]);
});
