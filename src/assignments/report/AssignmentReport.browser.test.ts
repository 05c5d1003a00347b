import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { navigate } from "../../core/router";
import { holdReplies } from "../../core/server/replies.fixture";
import {
  filterStore,
  pageStateStore,
  routerStore,
  subjectsStore,
  userStore,
} from "../../core/stores";
import AssignmentReport from "./AssignmentReport.svelte";

const row = (id: number, earned_score: number | null) => ({
  id,
  title: `Homework ${id}`,
  subject: "Science",
  earned_score,
  is_late_submission: 0,
});
/** Both bear the same name. */
const classes = [501, 502].map((class_id) => ({ class_id, label: `7 ${class_id}`, value: "7 A" }));
const REPORT = "learner/assignments/report";

let server: ReturnType<typeof holdReplies>;

beforeEach(async () => {
  // The rows of a phone's cards name their figures, too.
  await page.viewport(1200, 900);
  server = holdReplies();
  userStore.set({ user_id: 1, active_role: "learner", auth_token: "T" });
  subjectsStore.set({ assignments: [{ class_id: 0, label: "All", value: "all" }, ...classes] });
  filterStore.set({});
  pageStateStore.set({});
  routerStore.set({ class_id: 0 });
});

test("work without a mark is not worth 0, and another class begins at its first page", async () => {
  render(AssignmentReport);
  const rows = [row(1, null), row(2, 0), row(3, 85.24)];
  const first = await server.next(REPORT);
  expect(first.params).toMatchObject({ class_id: 501, page: 1 });
  await first.reply({ result: rows, total_pages: 2 });
  for (const name of ["Homework 1 - On-time", "Homework 2 0 On-time", "Homework 3 85.2%"]) {
    await expect.element(page.getByRole("row", { name })).toBeVisible();
  }

  await page.getByRole("button", { name: "Show more" }).click();
  const second = await server.next(REPORT);
  expect(second.params.page).toBe(2);
  await second.reply({ result: [row(4, 1)], total_pages: 2 });
  await expect.element(page.getByRole("row", { name: "Homework 4" })).toBeVisible();

  await page.getByRole("combobox", { name: "Classes" }).click();
  await page.getByRole("option", { name: "7 502" }).click();
  expect((await server.next(REPORT)).params).toMatchObject({ class_id: 502, page: 1 });
});

test("the report of one class stays its own, whatever the pages behind its rows leave", async () => {
  const address = location.pathname;
  routerStore.set({ class_id: 502 });
  const report = render(AssignmentReport);
  const first = await server.next(REPORT);
  await first.reply({ result: [row(1, 50)], total_pages: 1 });
  await page.getByRole("button", { name: "Homework 1" }).click();
  report.unmount();
  routerStore.set({ class_id: 501 });
  navigate(address);

  render(AssignmentReport);
  await expect.element(page.getByRole("button", { name: "Homework 1" })).toBeVisible();
  expect((await server.next(REPORT)).params.class_id).toBe(502);
  await expect.element(page.getByRole("combobox", { name: "Classes" })).not.toBeInTheDocument();
});
