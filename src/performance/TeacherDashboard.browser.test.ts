/*
 * Checks the teacher's dashboard against held answers: how it gathers ungraded work over several
 * pages, which class it asks for, and what it leaves in the router store when work is opened or
 * begun. Kept filters and router fields are set before drawing, because they stand for an earlier
 * visit.
 */
import { get } from "svelte/store";
import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { holdReplies } from "../core/server/replies.fixture";
import { filterStore, routerStore, subjectsStore, userStore } from "../core/stores";
import TeacherDashboard from "./TeacherDashboard.svelte";

/**
 * Work is finished when total_graded reaches the 20 students, so 20 makes graded rows, and 3 or 0
 * make rows still to grade.
 */
const work = (from: number, to: number, total_graded: number) =>
  Array.from({ length: to - from + 1 }, (_, index) => ({
    id: from + index,
    title: `Work ${from + index}`,
    assignment_type: 2,
    total_students: 20,
    total_graded,
  }));

let server: ReturnType<typeof holdReplies>;
const next = () => server.next("teacher/assignments");

beforeEach(() => {
  server = holdReplies();
  userStore.set({ active_role: "teacher", auth_token: "T" });
  subjectsStore.set({});
  filterStore.set({});
});

test("all work that is left to grade can be reached", async () => {
  render(TeacherDashboard);
  const titles = () => page.getByRole("button", { name: /^Work/ }).elements().length;
  const more = page.getByRole("button", { name: "Show more" });

  await (await next()).reply({ result: work(1, 12, 3), total_pages: 3 });
  // Twelve rows came but ten are shown; the first click brings out the other two.
  await expect.poll(titles).toBe(10);
  await more.click();
  await expect.poll(titles).toBe(12);

  // A page of graded work is passed over.
  await more.click();
  await (await next()).reply({ result: work(13, 20, 20), total_pages: 3 });
  const last = await next();
  expect(last.params.page).toBe(3);
  // Work that was assigned meanwhile has moved a row to this page.
  await last.reply({ result: [...work(12, 12, 3), ...work(21, 22, 0)], total_pages: 3 });
  // Twelve rows stood already. Work 12 comes again and counts once, so 21 and 22 make 14. Page 3
  // was the last, so the button goes too.
  await expect.poll(titles).toBe(14);
  await expect.element(more).not.toBeInTheDocument();
});

test("where nothing is left to grade, no page is asked for that isn't there", async () => {
  render(TeacherDashboard);
  await (await next()).reply({ result: work(1, 3, 20), total_pages: 1 });
  // All three rows are graded, which would call for a further page, but total_pages is 1.
  expect(server.waiting()).not.toContain("teacher/assignments");
});

test("a chosen class that is gone gives way to all classes", async () => {
  filterStore.set({ teacher_dashboard_filter: { class_id: 9 } });
  render(TeacherDashboard);
  expect((await next()).params.class_id).toBe(9);
  await (await server.next("classes")).reply([{ class_id: 3, subject: "Maths", grade: "7" }]);
  // Class 9 isn't in the list that arrived, so the work is asked for again with 0, which stands
  // for all classes.
  expect((await next()).params.class_id).toBe(0);
});

test("no work begins with a learner or with modules of what was opened before", async () => {
  routerStore.set({ user_id: 7, assign_modules: [{ content_type: "VIDEO" }] });
  render(TeacherDashboard);
  await (await next()).reply({ result: work(1, 1, 0), total_pages: 1 });
  await page.getByRole("button", { name: "Work 1" }).click();
  expect(get(routerStore)).toMatchObject({ assignment_id: 1, user_id: undefined });
  await page.getByRole("button", { name: "Create Assignment" }).click();
  // toEqual passes over undefined fields, so user_id, assign_modules and the assignment_id of the
  // work just opened may be undefined but must not hold a value.
  expect(get(routerStore)).toEqual({ back_url: "/teacher/dashboard" });
});
