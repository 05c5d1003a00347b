/*
 * Renders the lessons page and answers its requests by hand: `server.next` gives the next request
 * for an address and `reply` settles it, so a test decides what arrives when. The user, the class
 * and the tenant come from stores that are set before the page renders, and the outcome is read
 * from the screen, the stores and the location. `beforeEach` does not reset `unsentProgress`, so a
 * test that fills it has to empty it again.
 */
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { EnumContentStatus } from "../../core/enums";
import {
  certificateShownStore,
  routerStore,
  unsentProgress,
  updateRouterStore,
  userStore,
} from "../../core/stores";
import { configStore, type TenantConfig } from "../../core/tenant";
import Lessons from "./Lessons.svelte";
import { lessonsStore } from "../lessons.store";
import { holdReplies } from "../../core/server/replies.fixture";

/**
 * `isCompleted` looks at `completion_type` and not at `completion`, so both are set together: 100
 * is completed, 50 is not.
 */
const lesson = (lesson_guid: string, topic_name: string, completion = 0) => ({
  lesson_guid,
  lesson_name: `Lesson ${lesson_guid}`,
  topic_name,
  completion,
  completion_type: completion === 100 ? EnumContentStatus.COMPLETED : 0,
});

const UNSENT = [{ id: "r", user_id: "7", name: "set_module_status", fields: {} }];

let server: ReturnType<typeof holdReplies>;

beforeEach(() => {
  server = holdReplies();
  userStore.set({ active_role: "teacher", user_id: 7, auth_token: "T" });
  configStore.set({ config: [] });
  certificateShownStore.set({});
  routerStore.set({ class_id: 1, course_id: 10, class_title: "Maths" });
});

test("a lesson opens with the whole list behind it, and without the assignment before it", async () => {
  updateRouterStore({ is_assignment: true, items: [{ content_type: "mcq" }], subject: "Maths" });
  const screen = render(Lessons, { isFromLessonTab: true });
  // Lessons a and c share a topic although b lies between them, so First counts two.
  const rows = [lesson("a", "First"), lesson("b", "Second"), lesson("c", "First", 50)];
  await (await server.next("learner/course/lessons")).reply(rows);
  await expect.element(screen.getByRole("button", { name: "First 2 Lessons" })).toBeVisible();
  await screen.getByRole("button", { name: "Lesson c" }).click();

  expect(get(routerStore)).toMatchObject({
    class_id: 1,
    subject: "Maths",
    lesson_guid: "c",
    title: "Lesson c",
    topic_name: "First",
    completion: 50,
    back_url: "/teacher/class/dashboard",
    isLessonPlayer: true,
    is_assignment: false,
    items: [],
  });
  // The rows keep the server's order. Grouped by topic they would be a, c, b, and the player would
  // go on to another lesson.
  expect(get(lessonsStore).data?.map(({ lesson_guid }) => lesson_guid)).toEqual(["a", "b", "c"]);
  expect(location.pathname).toBe("/teacher/lesson/player");
  expect(server.waiting()).toEqual([]);
});

test("the lessons of a course that is no longer asked for stay away", async () => {
  const screen = render(Lessons);
  const first = await server.next("learner/course/lessons");
  updateRouterStore({ course_id: 20 });
  const second = await server.next("learner/course/lessons");
  expect([first.params.course_id, second.params.course_id]).toEqual([10, 20]);
  await second.reply([lesson("new", "Topic")]);
  // The older request is answered last, so a page that simply took the latest reply would show the
  // lessons of course 10 under course 20.
  await first.reply([lesson("old", "Topic")]);
  await expect.element(screen.getByText("Lesson new")).toBeVisible();
  await expect.element(screen.getByText("Lesson old")).not.toBeInTheDocument();
});

test("what was on its way to the server when the list came is asked for again", async () => {
  userStore.set({ active_role: "learner", user_id: 7, auth_token: "T" });
  unsentProgress.set(UNSENT);
  const screen = render(Lessons);
  await (await server.next("learner/course/lessons")).reply([lesson("a", "Topic")]);
  await expect.element(screen.getByText("0/1")).toBeVisible();
  // The first list may have been counted before the waiting progress arrived, so emptying the
  // queue has to bring a second request.
  unsentProgress.set([]);
  await (await server.next("learner/course/lessons")).reply([lesson("a", "Topic", 100)]);
  await expect.element(screen.getByText("1/1")).toBeVisible();
});

test("a refused average is no 0, and can be asked for again", async () => {
  userStore.set({ active_role: "learner", user_id: 7, auth_token: "T" });
  const screen = render(Lessons);
  await (await server.next("learner/course/lessons")).reply([lesson("a", "Topic")]);
  await (await server.next("learner/lessons/stats/classwise")).reply({}, -1);
  // `loadStats` reads a reply without an average as 0, so a refused request has to look different:
  // no score, and a way to retry.
  await expect.element(screen.getByText("Average score")).not.toBeInTheDocument();
  await screen.getByRole("button", { name: "Retry" }).click();
  const stats = await server.next("learner/lessons/stats/classwise");
  await stats.reply({ report: [{ lessons_avg_accuracy: 64 }] });
  await expect.element(screen.getByText("64.0%")).toBeVisible();
});

test.each([0, 500])(
  "whoever comes back from a lesson finds its topic open and the list where it was, at %d",
  async (lastLessonScrollY) => {
    // 0 is tried because it is falsy and yet a real position: b39 lies far down, and the page must
    // not scroll to it then. B is not the first topic, so `toggledTopics` has to open it.
    updateRouterStore({ lesson_guid: "b39", lastLessonScrollY, toggledTopics: { B: true } });
    const screen = render(Lessons, { isFromLessonTab: true });
    const rows = Array.from({ length: 40 }, (_, index) => lesson(`b${index}`, "B"));
    await (await server.next("learner/course/lessons")).reply([lesson("a", "A"), ...rows]);
    await expect.element(screen.getByText("Lesson b39")).toBeVisible();
    expect(scrollY).toBe(lastLessonScrollY);
    // The window outlives the test, and its position would carry over into the next one.
    scrollTo(0, 0);
  },
);

test("the topic of a downloaded lesson opens by itself, and stays closed once closed", async () => {
  userStore.set({ active_role: "learner", user_id: 7, auth_token: "T" });
  unsentProgress.set(UNSENT);
  updateRouterStore({ lessonToScrollGuid: "b" });
  const screen = render(Lessons);
  const rows = [lesson("a", "First"), lesson("b", "Second")];
  await (await server.next("learner/course/lessons")).reply(rows);
  await expect.element(screen.getByText("Lesson b")).toBeVisible();
  const topic = screen.getByRole("button", { name: "Second 1 Lessons" });
  await topic.click();
  // The emptied queue loads the list anew with the same rows, which must not open the topic again
  // although the downloaded lesson is still in it.
  unsentProgress.set([]);
  await (await server.next("learner/course/lessons")).reply(rows);
  await expect.element(topic).toHaveAttribute("aria-expanded", "false");
});

const TENANT = { is_certificate_enabled: 1, name: "Hill & Dale" } as TenantConfig;

/** A learner's list with so many of five lessons completed. */
async function openAsLearner(completed: number) {
  const screen = render(Lessons, { isFromLessonTab: true });
  const stats = await server.next("learner/lessons/stats/classwise");
  // 80% of five lessons are four: with three completed one is missing, with four the certificate
  // is due.
  await stats.reply({ report: [{ certificate_criteria: 80, is_certificate_availed: 1 }] });
  const rows = [1, 2, 3, 4, 5].map((id) => lesson(`${id}`, "T", id <= completed ? 100 : 0));
  await (await server.next("learner/course/lessons")).reply(rows);
  return screen;
}

test("the certificate is celebrated once for a class and a user", async () => {
  configStore.set({ config: [TENANT] });
  userStore.set({ active_role: "learner", user_id: 7, auth_token: "T" });
  // `$&` would turn into the matched text if the title were put in by a plain `String.replace`,
  // and the tags would vanish if it were set as markup. Both must show as written.
  updateRouterStore({ class_title: "US$& <b>Maths</b>" });
  const banner = /completed 80% of lessons from US\$& <b>Maths<\/b>\. On behalf of Hill & Dale,/;

  let screen = await openAsLearner(3);
  await expect.element(screen.getByText("Just complete 1 more lessons")).toBeVisible();
  screen.unmount();

  screen = await openAsLearner(4);
  await expect.element(screen.getByText(banner)).toBeVisible();
  expect(screen.container.querySelector(".sconfettioverlay span")).not.toBeNull();
  // The key joins class 1 and user 7, so the same learner sees no banner at the next opening,
  // while user 8 still does.
  expect(get(certificateShownStore)).toEqual({ class_1_7: true });
  await screen.getByRole("button", { name: "Close" }).click();
  expect(screen.container.querySelector(".sconfettioverlay span")).toBeNull();
  screen.unmount();

  screen = await openAsLearner(4);
  await expect.element(screen.getByText(banner)).not.toBeInTheDocument();
  screen.unmount();

  // Another learner of the same device, who is troubled by movement.
  vi.spyOn(window, "matchMedia").mockReturnValue({ matches: true } as MediaQueryList);
  userStore.set({ active_role: "learner", user_id: 8, auth_token: "T" });
  screen = await openAsLearner(4);
  await expect.element(screen.getByText(banner)).toBeVisible();
  // The mock answers true to whatever query is asked, so movement counts as unwanted here: the
  // banner stays, the confetti does not appear.
  expect(screen.container.querySelector(".sconfettioverlay span")).toBeNull();
});
