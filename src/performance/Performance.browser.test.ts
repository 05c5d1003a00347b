/*
 * Checks in a browser that the learner's performance page keeps figures, names and rows together
 * while answers come late, fail or hold nothing. The stores are filled first, then the page is
 * drawn, and each test takes held requests from server.next and answers them when it chooses, so
 * the order of the answers is part of the test. The shared stores outlive a drawn page, which is
 * why they are set afresh before each test.
 */
import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { navigate } from "../core/router";
import { holdReplies } from "../core/server/replies.fixture";
import { filterStore, pageStateStore, routerStore, subjectsStore, userStore } from "../core/stores";
import Performance from "./Performance.svelte";

const room = (class_id: number, subject: string) => ({
  class_id,
  subject,
  label: `${subject} 7`,
  // Both bear the same name for the server.
  value: "7 A",
});
/**
 * One row for each name, which also makes up its id and guid, so rows of the same name in two
 * answers are the same lesson.
 */
const lessons = (...names: string[]) => ({
  result: names.map((lesson_name) => ({
    id: lesson_name,
    lesson_name,
    subject: "Science",
    completion: 100,
    avg_accuracy: 80,
    attempted_on: "2026-01-05 10:00:00",
    lesson_guid: `guid-${lesson_name}`,
    course_id: 71,
    class_id: 501,
  })),
  total_pages: 1,
});
const figures = (lessons_completed: number) => ({ report: [{ lessons_completed }, {}] });

let server: ReturnType<typeof holdReplies>;

beforeEach(async () => {
  // Parts out of sight are not asked for.
  await page.viewport(1200, 1800);
  server = holdReplies();
  userStore.set({ user_id: 1, active_role: "learner", auth_token: "T" });
  subjectsStore.set({ assignments: [room(501, "Science"), room(502, "Mathematics")] });
  filterStore.set({});
  pageStateStore.set({});
  routerStore.set({});
});

test("no figures stand under the name of another class", async () => {
  // Tab 1 is CLASSWISE, where figures are asked for one class at a time.
  filterStore.set({ learner_performance_filter: { selectedTab: 1 } });
  render(Performance);
  // Stays unanswered until the second class has its figures.
  const late = await server.next("learner/stats/classwise");
  expect(late.params.class_id).toBe(501);

  await page.getByRole("combobox", { name: "Classes" }).click();
  await page.getByRole("option", { name: "Mathematics 7" }).click();
  const newest = await server.next("learner/stats/classwise");
  expect(newest.params.class_id).toBe(502);
  await newest.reply(figures(12));
  // The answer for class 501 arrives last. If it were taken, 99 would stand under Mathematics; the
  // 12 of class 502 has to stay.
  await late.reply(figures(99));
  await expect.element(page.getByText("12", { exact: true })).toBeVisible();

  await page.getByRole("combobox", { name: "Showing Progress for" }).click();
  await page.getByRole("option", { name: "Last 7 days" }).click();
  // A failed answer for the new range must clear the old figure, or 12 would be read as the result
  // of the last 7 days.
  await (await server.next("learner/stats/classwise")).reply({}, -1);
  await expect.element(page.getByText("12", { exact: true })).not.toBeInTheDocument();
});

test("under the name of a class stands its subject alone, whatever the school sends", async () => {
  filterStore.set({ learner_performance_filter: { selectedTab: 1 } });
  render(Performance);
  // A lesson of another subject within the answer for Science, which the table has to leave out.
  const other = { ...lessons("Fractions").result[0], subject: "Mathematics" };
  const { result } = lessons("Cells");
  const report = await server.next("learner/lessons/report");
  await report.reply({ result: [other, ...result], total_pages: 1 });
  const work = (title: string, subject: string) => ({
    id: title,
    title,
    subject,
    earned_score: 80,
  });
  const answer = async (...rows: object[]) => {
    const { params, reply } = await server.next("learner/assignments/report");
    // With two pages announced, a first page without a fitting row makes the page ask for the
    // second.
    await reply({ result: rows, total_pages: 2 });
    return params;
  };
  // Class 0 asks for the work of all classes, so the rows still have to be sifted by subject when
  // they arrive.
  expect(await answer(work("Sums", "Mathematics"))).toMatchObject({ class_id: 0, page: 1 });
  // The subject is compared without regard to case: "science" counts as Science, so Leaves stays
  // and More sums goes.
  expect(await answer(work("More sums", "Mathematics"), work("Leaves", "science"))).toMatchObject({
    page: 2,
  });
  const names = () =>
    page
      .getByRole("rowheader")
      .elements()
      .map((element) => element.textContent?.trim());
  await expect.poll(names).toEqual(["Leaves", "Cells"]);
});

test("whoever comes back from a lesson finds its row at once, then its new score", async () => {
  // Read before the click on a lesson, which may change the address.
  const address = location.pathname;
  const first = render(Performance);
  await (await server.next("learner/lessons/report")).reply(lessons("Cells", "Leaves"));
  await page.getByRole("button", { name: "Leaves" }).click();
  first.unmount();
  navigate(address);

  render(Performance);
  // The second request is still held, so this row can only come from what the first visit left
  // behind.
  await expect.element(page.getByRole("button", { name: "Leaves" })).toBeVisible();
  // The fresh answer replaces the kept rows instead of adding to them: Cells is no longer in it
  // and has to go.
  await (await server.next("learner/lessons/report")).reply(lessons("Leaves"));
  await expect.element(page.getByRole("button", { name: "Cells" })).not.toBeInTheDocument();
});

test("a learner who has done nothing yet stands at 0", async () => {
  render(Performance);
  const nothing = { stats: null, avg_accuracy: null, assignments: null, assignments_total: null };
  await (await server.next("learner/stats/global")).reply(nothing);
  const figure = page.getByText("Lessons completed").element().parentElement;
  // Null must be drawn as a plain 0; the space after it rules out a longer figure such as 05.
  expect(figure?.textContent).toMatch(/^0\s/);
});
