import { beforeEach, expect, test } from "vitest";
import type { ModuleRecord } from "../../core/records";
import { PARTNER_GAMES_HOST } from "../../core/settings";
import type { ModuleTrackingEntry } from "./assignment-tracking";
import { createModuleProgress } from "./module-progress";

type Timer = ReturnType<typeof setTimeout>;
type Call = [second: number, name: string, parameters: Record<string, unknown>];

/** Everything that happened, with the second at which it did. */
let calls: Call[];
let now: number;
let timers: Map<number, { due: number; run: () => void }>;
let reply: number | undefined;
let isOnline: boolean;
let progress: ReturnType<typeof createModuleProgress>;

beforeEach(() => {
  calls = [];
  now = 0;
  timers = new Map();
  reply = 0;
  isOnline = true;
  let last = 0;
  progress = createModuleProgress({
    setTimeout(run, delay) {
      timers.set(++last, { due: now + delay, run });
      return last as unknown as Timer;
    },
    clearTimeout: (timer) => void timers.delete(timer as unknown as number),
    async report(name, parameters) {
      calls.push([now / 1000, name, structuredClone(parameters)]);
      return reply;
    },
    isOnline: () => isOnline,
    followsConnection: () => true,
  });
});

/** Lets the clock run, and everything due in between happen. */
async function pass(seconds: number) {
  const end = now + seconds * 1000;
  await new Promise((resolve) => setTimeout(resolve));
  for (;;) {
    const [next] = [...timers].sort((one, other) => one[1].due - other[1].due);
    if (!next || next[1].due > end) break;
    timers.delete(next[0]);
    now = next[1].due;
    next[1].run();
    await new Promise((resolve) => setTimeout(resolve));
  }
  now = end;
}

const place = { content_id: 31, lesson_guid: "L", cms_course_id: 71, class_id: 501 };
const completed = (id: string) => () => void calls.push([now / 1000, "completed", { id }]);
const seconds = () => calls.map(([second, name]) => [second, name]);
const started = [0, "set_module_status", { ...place, content_status: 1 }];
const done = (second: number, time_spent_in_seconds: number) => [
  [second, "set_module_status", { ...place, content_status: 2, time_spent_in_seconds }],
  [second, "completed", { id: "A" }],
];

const partnerGame = { content_type: "game", direct_url: `https://${PARTNER_GAMES_HOST}/x` };

test.each<[string, ModuleRecord, boolean, unknown[]]>([
  ["a document", { content_type: "document" }, false, [started, ...done(10, 10)]],
  ["a package", { content_type: "html_zip" }, false, [started, ...done(60, 60)]],
  ["a partner game", partnerGame, true, [started, ...done(30, 30)]],
  ["an assessment, which reports by itself", { content_type: "assessment" }, true, [started]],
  ["a document begun before", { content_type: "document", content_status: 1 }, false, done(10, 10)],
  ["a completed document", { content_type: "document", content_status: 2 }, false, []],
])("a lesson's progress: %s", async (_name, row, isTrackable, expected) => {
  void progress.trackModuleStatus(row, isTrackable, place, completed("A"));
  await pass(100);
  expect(calls).toEqual(expected);
});

test("a module that was left still completes, unless it is cancelled or the player left", async () => {
  const begun = { content_type: "document", content_status: 1 };
  const other = { ...place, content_id: 32 };
  void progress.trackModuleStatus(begun, false, place, completed("first"));
  await pass(4);
  void progress.trackModuleStatus(begun, false, other, completed("second"));
  await pass(4);
  progress.cancelModuleCompletion();
  await pass(20);
  expect(calls.filter(([, name]) => name === "completed")).toEqual([
    [10, "completed", { id: "first" }],
  ]);

  calls.length = 0;
  void progress.trackModuleStatus({ content_type: "document" }, false, place, completed("late"));
  progress.leavePlayer();
  await pass(20);
  expect(seconds()).toEqual([[28, "set_module_status"]]);
});

test("several looks at a document count as one", async () => {
  for (let look = 0; look < 3; look++) {
    void progress.trackModuleStatus({ content_type: "document" }, false, place, completed("A"));
    await pass(2);
  }
  await pass(60);
  expect(calls).toEqual([started, ...done(10, 10)]);
});

test("a module counts when the server has it or will have it, not when it refuses", async () => {
  const begun = { content_type: "document", content_status: 1 };
  const isDone = async (code: number | undefined) => {
    reply = code;
    calls.length = 0;
    void progress.trackModuleStatus(begun, false, place, completed("A"));
    await pass(20);
    return calls.some(([, name]) => name === "completed");
  };
  expect([await isDone(0), await isDone(undefined), await isDone(-1)]).toEqual([true, true, false]);
});

test("a video completes when half of it has been watched, also over several visits", async () => {
  const payload = { ...place, content_type: "video", content_status: 1, time_spent_in_seconds: 40 };
  const video = progress.startVideoTracking(payload, completed("A"));
  video.measured(99.6);
  video.played();
  video.played();
  await pass(7);
  video.stopped();
  await pass(60);
  video.played();
  await pass(11);
  video.stopped();
  await pass(60);

  const beat = { ...payload, total_time_in_seconds: 100 };
  expect(calls).toEqual([
    [5, "module_time_save", { ...beat, content_status: 1 }],
    [72, "module_time_save", { ...beat, content_status: 1 }],
    ...done(72.01, 0),
    [77, "module_time_save", { ...beat, content_status: 2 }],
  ]);
});

test("a video's time stops with the connection, and one that nobody can follow takes 30 seconds", async () => {
  const payload = { ...place, content_type: "video" };
  const video = progress.startVideoTracking(payload, completed("A"));
  video.measured(1000);
  video.played();
  await pass(6);
  isOnline = false;
  await pass(60);
  expect(seconds()).toEqual([[5, "module_time_save"]]);

  calls.length = 0;
  video.notFollowed();
  await pass(60);
  expect(calls).toEqual(done(96, 30));

  calls.length = 0;
  progress.startVideoTracking({ ...payload, content_status: 2 }, completed("A")).notFollowed();
  await pass(60);
  expect(calls).toEqual([]);
});

const entry = (title: string): ModuleTrackingEntry => ({
  title,
  cms_content_id: 1,
  content_type: "",
  content_status: 0,
});

/** Opens a module of an assignment that has two, and tells the statuses that were saved. */
function assigned() {
  const entries = [entry("a"), entry("b")];
  return {
    track: (index: number, row: ModuleRecord, isTrackable = false) =>
      void progress.trackAssignmentModule(
        row,
        isTrackable,
        { assignment_id: 9, entries, entry: entries[index] },
        completed(entries[index].title!),
      ),
    log: () =>
      calls.map(([second, name, { id, assignment_id, tracking_data }]) =>
        name === "completed"
          ? [second, id]
          : [
              second,
              assignment_id,
              (tracking_data as ModuleTrackingEntry[]).map((row) => row.content_status).join(),
            ],
      ),
  };
}

test.each<[string, ModuleRecord, boolean, unknown[]]>([
  [
    "a document",
    { content_type: "document" },
    false,
    [
      [0, 9, "1,0"],
      [5, 9, "2,0"],
      [6, "a"],
    ],
  ],
  [
    "a video",
    { content_type: "video" },
    false,
    [
      [0, 9, "1,0"],
      [30, 9, "2,0"],
      [31, "a"],
    ],
  ],
  [
    "a plain game",
    { content_type: "game" },
    true,
    [
      [0, 9, "1,0"],
      [30, 9, "2,0"],
      [31, "a"],
    ],
  ],
  ["an assessment", { content_type: "assessment" }, true, [[0, 9, "1,0"]]],
])("an assignment's progress: %s", async (_name, row, isTrackable, expected) => {
  const { track, log } = assigned();
  track(0, row, isTrackable);
  await pass(60);
  expect(log()).toEqual(expected);
});

test("an assignment's module counts only when the server takes it", async () => {
  const { track, log } = assigned();
  reply = -1;
  track(0, { content_type: "document" });
  await pass(60);
  expect(log()).toEqual([[0, 9, "1,0"]]);

  // What was refused does not slip in with the next module.
  track(0, { content_type: "document", content_status: 1 });
  await pass(60);
  reply = 0;
  track(1, { content_type: "assessment" }, true);
  await pass(60);
  expect(log().slice(1)).toEqual([
    [65, 9, "2,0"],
    [120, 9, "0,1"],
  ]);
});

test("the next module leaves an assignment's former one to complete; a video cancels it", async () => {
  const { track, log } = assigned();
  const begun = { content_type: "document", content_status: 1 };
  track(0, begun);
  await pass(2);
  progress.forgetAssignmentModule();
  track(1, begun);
  await pass(4);
  progress.openAssignmentVideo();
  await pass(60);
  expect(log()).toEqual([
    [5, 9, "2,0"],
    [6, "a"],
  ]);

  // A later visit may save more than this one knows of.
  track(1, begun);
  progress.forgetAssignmentModule();
  progress.leavePlayer();
  await pass(60);
  expect(log()).toHaveLength(2);
});
