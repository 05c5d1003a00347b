import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { navigate } from "../../core/router";
import { commonStore, routerStore, subjectsStore, userStore } from "../../core/stores";
import { configStore } from "../../core/tenant";
import { holdReplies } from "../../core/server/replies.fixture";
import MyClasses from "./MyClasses.svelte";

const maths = {
  class_id: 3,
  cms_course_id: 30,
  subject: "Maths",
  grade: "9",
  section: "A",
  alias: "",
  total_students: 1,
};
const pastPaper = { ...maths, class_id: 4, subject: "Past paper" };

let server: ReturnType<typeof holdReplies>;

beforeEach(() => {
  server = holdReplies();
  navigate("/somewhere");
  userStore.set({ active_role: "learner", auth_token: "T" });
  configStore.set({ config: [] });
  subjectsStore.set(null);
  routerStore.set({ selectedTab: 2 });
  commonStore.set({ post_id: 5 });
});

test("an only class opens at once, and past papers are none", async () => {
  render(MyClasses);
  await (await server.next("classes")).reply([maths, pastPaper]);
  await vi.waitFor(() => expect(location.pathname).toBe("/learner/class/dashboard"));
  expect(get(routerStore)).toEqual({
    selectedTab: 2,
    class_id: 3,
    course_id: 30,
    subject: "Maths",
    grade: "9",
    alias: "",
    class_title: "Maths",
    back_url_classes: "/learner/classes",
    classesLength: 1,
    activeClassIndex: 0,
  });
  expect(get(commonStore)).toEqual({ class_grade: "9", class_subject: "Maths" });
  expect(get(subjectsStore)?.assignments?.map(({ label, class_id }) => [label, class_id])).toEqual([
    ["All Subjects", 0],
    ["Maths 9 A", 3],
    ["Past paper 9 A", 4],
  ]);
});

test("a reply that comes after the page was left opens nothing", async () => {
  const screen = render(MyClasses);
  const classes = await server.next("classes");
  screen.unmount();
  await classes.reply([maths]);
  expect(location.pathname).toBe("/somewhere");
});

test("a teacher's classes have their full names and how many learn there", async () => {
  userStore.set({ active_role: "teacher", auth_token: "T" });
  const screen = render(MyClasses);
  await (await server.next("classes")).reply([maths, { ...maths, class_id: 5, alias: "Stars" }]);
  await expect.element(screen.getByText("1 Student", { exact: true }).first()).toBeVisible();
  await screen.getByRole("button", { name: "Stars" }).click();
  expect(get(routerStore)).toMatchObject({ class_title: "Stars", activeClassIndex: 1 });
  expect(server.waiting()).toEqual([]);
});
