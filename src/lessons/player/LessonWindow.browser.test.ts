import LZString from "lz-string";
import { get } from "svelte/store";
import { page } from "vitest/browser";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { register } from "../../core/above";
import { OFFLINE_TOKEN } from "../../core/constants";
import { letDeviceAnswer } from "../../core/server/answering.fixture";
import { API_SERVICE } from "../../core/server/service";
import type { ApiRequest } from "../../core/server/transport";
import type { ModuleRecord } from "../../core/records";
import { routerStore, updateRouterStore, updateUserStore, userStore } from "../../core/stores";
import { lessonsStore } from "../lessons.store";
import LessonWindow from "./LessonWindow.svelte";

/** Another address would load the whole test page into the content frame. */
const picture = (name: string) => `${location.origin}/demo/content/leaf.svg?${name}`;

const video = (id: number, fields = {}): ModuleRecord => ({
  id,
  cms_content_id: id,
  title: `Film ${id}`,
  content_type: "video",
  launch_url: `/launch?content_id=${id}`,
  module_order: id,
  ...fields,
});

let modules: ModuleRecord[];
let lesson: { completion_type?: number };
let sent: ApiRequest[];
/** The content service answers for a module only when the test says so. */
let find: Record<string, () => void>;

beforeEach(async () => {
  await page.viewport(1280, 800);
  modules = [];
  lesson = {};
  sent = [];
  find = {};
  vi.spyOn(API_SERVICE, "request").mockImplementation(async (request) => {
    sent.push(request);
    if (request.api === "lesson/modules") return { error_code: 0, data: modules, lesson } as never;
    if (request.api !== "generic/launch") return { error_code: 0, data: [] as never };
    const { content_id } = request.params as { content_id: string };
    await new Promise<void>((resolve) => (find[content_id] = resolve));
    const record = { video_path: [{ url: picture(`film-${content_id}`) }] };
    const json_data = LZString.compressToBase64(JSON.stringify(record));
    return { error_code: 0, data: { content: { json_data } } as never };
  });
  userStore.set({ active_role: "learner", auth_token: "T" });
  lessonsStore.set({});
  history.replaceState(null, "");
  routerStore.set({
    lesson_guid: "A",
    class_id: 1,
    course_id: 2,
    title: "Lesson A",
    back_url: "/x",
  });
});

const frame = () => document.querySelector<HTMLIFrameElement>(".iframe_lesson_player");
const pressed = () => document.querySelector(".stogglelist .active")?.textContent?.trim();

test("of two videos opened quickly, the second plays", async () => {
  modules = [video(1), video(2)];
  const screen = render(LessonWindow);
  await vi.waitFor(() => expect(find[1]).toBeDefined());
  await screen.getByText("Video 2").click();
  await vi.waitFor(() => expect(find[2]).toBeDefined());
  find[2]();
  await vi.waitFor(() => expect(frame()?.src).toContain("film-2"));
  find[1]();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect([frame()?.src, frame()?.title]).toEqual([picture("film-2"), "Film 2"]);
});

test("the open module outlives every change of the context but that of the lesson", async () => {
  modules = [video(1), { ...video(2), content_type: "mcq", launch_url: picture("quiz") }];
  const screen = render(LessonWindow);
  updateRouterStore({ isShowResumePopup: false });
  await vi.waitFor(() => expect(pressed()).toBe("Video"));
  await screen.getByText("MCQ").click();
  const opened = frame();
  updateRouterStore({ isShowResumePopup: true });
  await vi.waitFor(() =>
    expect(sent.filter(({ api }) => api === "lesson/modules")).toHaveLength(3),
  );
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(frame()).toBe(opened);

  updateRouterStore({ lesson_guid: "B" });
  await vi.waitFor(() => expect(pressed()).toBe("Video"));
  expect(frame()).toBeNull();
});

test("what is opened as soon as the server is back reports in a session that it knows", async () => {
  const replaceToken = async () => {
    updateUserStore({ auth_token: "known" });
    return true;
  };
  register({ replaceToken });
  userStore.set({ active_role: "learner", auth_token: OFFLINE_TOKEN });
  modules = [{ ...video(1), content_type: "mcq", launch_url: picture("quiz") }];
  render(LessonWindow);
  await vi.waitFor(() => expect(frame()?.src).toContain("auth_token=known"));
});

test("a sign-in that gets no reply keeps nobody from a lesson for long", async () => {
  const replaceToken = vi.fn(() => new Promise<boolean>(() => {}));
  register({ replaceToken });
  userStore.set({ active_role: "learner", auth_token: OFFLINE_TOKEN });
  modules = [{ ...video(1), content_type: "mcq", launch_url: picture("quiz") }];
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  render(LessonWindow);
  while (!replaceToken.mock.calls.length) await vi.advanceTimersByTimeAsync(10);
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  await vi.waitFor(() => expect(frame()?.src).toContain("quiz"));
});

test("a list that comes after another lesson was opened is not shown", async () => {
  const answer: Record<string, (rows: ModuleRecord[]) => Promise<void>> = {};
  vi.mocked(API_SERVICE.request).mockImplementation(async ({ api, params }) => {
    // A report of progress without an answer would hold up those of the tests that follow.
    if (api !== "lesson/modules") return { error_code: 0, data: [] as never };
    return new Promise((resolve) => {
      answer[String(params.lesson_guid)] = async (data) => {
        resolve({ error_code: 0, data, lesson } as never);
        await new Promise((settled) => setTimeout(settled, 50));
      };
    });
  });
  render(LessonWindow);
  await vi.waitFor(() => expect(answer.A).toBeDefined());
  updateRouterStore({ lesson_guid: "B" });
  await vi.waitFor(() => expect(answer.B).toBeDefined());
  await answer.B([{ ...video(1), content_type: "mcq", launch_url: picture("quiz") }]);
  await answer.A([video(2), video(3)]);
  expect(pressed()).toBe("MCQ");
  expect(document.querySelectorAll(".stogglelist li")).toHaveLength(1);
});

test("a learner never gets what is for teachers alone", async () => {
  modules = [
    video(1, { is_teacher_only: 1 }),
    video(2, { is_teacher_only: null }),
    video(3, { is_teacher_only: 0 }),
  ];
  const screen = render(LessonWindow);
  await vi.waitFor(() => expect(Object.keys(find)).toEqual(["2"]));
  screen.unmount();

  userStore.set({ active_role: "teacher" });
  render(LessonWindow);
  await vi.waitFor(() => expect(Object.keys(find)).toEqual(["1", "2"]));
});

test("a video plays in the chosen language, and in its own when it lacks that one", async () => {
  modules = [
    video(1, { language: "pashto", module_order: 1 }),
    video(2, { language: "dari", module_order: 1 }),
    video(3, { language: "english", module_order: 2 }),
  ];
  const screen = render(LessonWindow);
  await vi.waitFor(() => expect(Object.keys(find)).toEqual(["1"]));
  await screen.getByRole("button", { name: "da", exact: true }).click();
  await vi.waitFor(() => expect(Object.keys(find)).toEqual(["1", "2"]));
  expect(document.querySelectorAll(".stogglelist li")).toHaveLength(2);
});

const completed = () =>
  [...document.querySelectorAll(".stogglelist li")].map(
    (row) => row.querySelector("[aria-label=Completed]") !== null,
  );

test("a video that was watched in any language is done", async () => {
  modules = [
    video(1, { language: "english", module_order: 1 }),
    video(2, { language: "pashto", module_order: 1, content_status: 2 }),
    video(3, { language: "english", module_order: 2 }),
  ];
  render(LessonWindow);
  await vi.waitFor(() => expect(completed()).toEqual([true, false]));
});

test("a lesson that ends with a document leads on, once the server says that it is complete", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  modules = [{ ...video(1), content_type: "document", launch_url: picture("summary") }];
  const screen = render(LessonWindow);
  await vi.waitFor(() => expect(sent.some(({ params }) => params.content_status === 1)).toBe(true));
  lesson = { completion_type: 2 };
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  await expect.element(screen.getByText("You have completed this lesson.")).toBeVisible();
  expect(completed()).toEqual([true]);
});

test("an assignment's file without a type opens under its title", async () => {
  const file = { content_type: "", title: "From the teacher", direct_url: picture("file") };
  routerStore.set({ is_assignment: true, assignment_id: 1, items: [file], back_url: "/x" });
  const screen = render(LessonWindow);
  await expect.element(screen.getByRole("button", { name: "From the teacher" })).toBeVisible();
  await vi.waitFor(() => expect(frame()?.src).toBe(picture("file")));
});

const game = { ...video(1), content_type: "game", launch_url: picture("game") };

/** The game says that it is done, and with it the lesson; then the learner presses Next. */
async function finish(screen: ReturnType<typeof render>) {
  await vi.waitFor(() => expect(frame()).not.toBeNull());
  modules = [{ ...game, content_status: 2 }];
  lesson = { completion_type: 2 };
  postMessage('{"message":"module-completed"}');
  const next = screen.getByRole("button", { name: "Next" });
  await expect.element(next).toBeVisible();
  modules = [game];
  lesson = {};
  await next.click();
}

test.each([
  ["a lesson", "lesson/modules"],
  ["an assignment in a lesson", "generic/assignment/open"],
])("%s that did not come says so, and comes when it is asked for again", async (_, path) => {
  modules = [{ ...video(1), title: "Homework", content_type: "assignment" }];
  const others = vi.mocked(API_SERVICE.request).getMockImplementation()!;
  let isLost = true;
  vi.mocked(API_SERVICE.request).mockImplementation(async (request) => {
    if (request.api === path && isLost) throw new Error("No connection.");
    return others(request);
  });
  const screen = render(LessonWindow);
  const retry = screen.getByRole("button", { name: "Retry" });
  await expect.element(retry).toBeVisible();
  await expect.element(screen.getByText("No data found")).not.toBeInTheDocument();
  isLost = false;
  await retry.click();
  // The content service has nothing under its id.
  await expect.element(screen.getByText("No data found")).toBeVisible();
  expect(pressed()).toBe("Assignment");
});

test("a lesson in which there is nothing yet says so, though the server gives no list", async () => {
  modules = null as never;
  const screen = render(LessonWindow);
  await expect.element(screen.getByText("No data found")).toBeVisible();
});

test("an assignment in a lesson is not available without a connection, and comes with it", async () => {
  modules = [{ ...video(1), title: "Homework", content_type: "assignment" }];
  const fetch = vi.spyOn(globalThis, "fetch").mockRejectedValue(new TypeError("Failed to fetch"));
  register({
    loadOfflineModules: async () => ({
      offlineAPIHandler: (request) => API_SERVICE.request(request),
    }),
  });
  letDeviceAnswer(true);
  const screen = render(LessonWindow);
  await expect.element(screen.getByText("Not available!")).toBeVisible();
  expect(sent.map(({ api }) => api)).toEqual(["lesson/modules"]);
  fetch.mockRestore();
  letDeviceAnswer(false);
  await screen.getByRole("button", { name: "Retry" }).click();
  await expect.element(screen.getByText("No data found")).toBeVisible();
});

test("a finished lesson leads to the next one in its own class, the last one back", async () => {
  modules = [game];
  lessonsStore.set({
    data: [
      { lesson_guid: "A", lesson_name: "Lesson A" },
      { lesson_guid: "B", lesson_name: "Lesson B", class_id: 9 },
    ],
  });
  const screen = render(LessonWindow);
  await finish(screen);
  await expect.element(screen.getByRole("heading", { name: "Lesson B" })).toBeVisible();
  const last = sent.findLast(({ api }) => api === "lesson/modules");
  expect(last?.params).toMatchObject({ lesson_guid: "B", class_id: 9, course_id: 2 });

  await finish(screen);
  expect(location.pathname).toBe("/x");
});

test("a finished lesson from a report leads back where the last list is another course's", async () => {
  modules = [game];
  lessonsStore.set({ data: [{ lesson_guid: "B", lesson_name: "Lesson B", cms_course_id: 3 }] });
  await finish(render(LessonWindow));
  expect(location.pathname).toBe("/x");
  expect(get(routerStore)).toMatchObject({ lesson_guid: "A", course_id: 2 });
});

test("a recommended lesson that comes after the player was left is not opened", async () => {
  modules = [game];
  updateRouterStore({ back_url: "/learner/dashboard", subject: "Science" });
  const screen = render(LessonWindow);
  let recommend: (reply: unknown) => void;
  const others = vi.mocked(API_SERVICE.request).getMockImplementation()!;
  vi.mocked(API_SERVICE.request).mockImplementation((request) =>
    request.api === "learner/recommendations"
      ? new Promise((resolve) => (recommend = resolve as typeof recommend))
      : others(request),
  );
  await finish(screen);
  screen.unmount();
  recommend!({ error_code: 0, data: { lessons: [{ lesson_guid: "B", subject: "Science" }] } });
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(get(routerStore).lesson_guid).toBe("A");
});

test("what is said of the last lesson says nothing of the open one", async () => {
  modules = [game];
  render(LessonWindow);
  await vi.waitFor(() => expect(frame()).not.toBeNull());
  let answer: ((reply: unknown) => void) | undefined;
  const others = vi.mocked(API_SERVICE.request).getMockImplementation()!;
  vi.mocked(API_SERVICE.request).mockImplementation((request) =>
    request.api === "lesson/modules" && !answer
      ? new Promise((resolve) => (answer = resolve as typeof answer))
      : others(request),
  );
  postMessage('{"message":"module-completed"}');
  await vi.waitFor(() => expect(answer).toBeDefined());
  updateRouterStore({ lesson_guid: "B" });
  answer!({ error_code: 0, data: modules, lesson: { completion_type: 2 } });
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(document.body.textContent).not.toContain("You have completed this lesson.");
});
