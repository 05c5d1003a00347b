import dayjs from "dayjs";
import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { get } from "svelte/store";
import { EnumAssignmentType } from "../../core/enums";
import { holdReplies } from "../../core/server/replies.fixture";
import { navigate } from "../../core/router";
import { routerStore, userStore } from "../../core/stores";
import Assignments from "./Assignments.svelte";

const DATE = "YYYY-MM-DD";
const today = dayjs().format(DATE);
const row = (id: number, title: string, fields = {}) => ({
  id,
  title,
  subject: "Science",
  assignment_type: EnumAssignmentType.GRADED,
  start_date: "2020-01-01T00:00:00",
  due_date: `${today}T10:00:00`,
  ...fields,
});
const LIST = "teacher/assignments";

let server: ReturnType<typeof holdReplies>;

beforeEach(async () => {
  await page.viewport(1200, 900);
  server = holdReplies();
  userStore.set({ active_role: "teacher", auth_token: "T", time_zone: "Asia/Kabul" });
  routerStore.set({});
});

test("the day is always today, whatever week and month show, and late replies count for nothing", async () => {
  render(Assignments);
  const week = await server.next(LIST);
  expect(week.params).toMatchObject({ class_id: 0, is_calendar_view: 1, time_zone: "Asia/Kabul" });
  await page.getByRole("button", { name: "Next" }).click();
  const nextWeek = await server.next(LIST);
  expect(
    dayjs(nextWeek.params.start_date as string).diff(week.params.start_date as string, "day"),
  ).toBe(7);

  await page.getByRole("tab", { name: "Month" }).click();
  const month = await server.next(LIST);
  // Teachers' dates are in UTC: what is due on the first day may stand on the one before.
  const before = (date: dayjs.Dayjs) => date.subtract(1, "day").format(DATE);
  expect(month.params.start_date).toBe(before(dayjs().startOf("month")));
  await page.getByRole("tab", { name: "Day" }).click();
  const day = await server.next(LIST);
  expect(day.params.start_date).toBe(before(dayjs()));
  await day.reply({ result: [row(1, "Leaves")] });
  await month.reply({ result: [row(2, "Too late")] });
  await expect.element(page.getByRole("button", { name: "Leaves" })).toBeVisible();
  await expect.element(page.getByText("Too late")).not.toBeInTheDocument();
});

test("a full day of the month opens by itself; an online class leads to its own page", async () => {
  render(Assignments, { isFromAssignmentTab: true, selectedTab: 2, class_id: 501 });
  await page.getByRole("tab", { name: "Month" }).click();
  await server.next(LIST);
  const event = { assignment_type: EnumAssignmentType.EVENT, recurring_event_id: 7 };
  const rows = [row(1, "Leaves"), row(2, "Roots"), row(3, "Stems"), row(4, "Online", event)];
  await (await server.next(LIST)).reply({ result: rows });
  await expect.element(page.getByRole("button", { name: "Stems" })).not.toBeInTheDocument();
  await page.getByRole("button", { name: "+2 More" }).click();
  await expect.element(page.getByRole("button", { name: "Stems" })).toBeVisible();
  await page.getByRole("button", { name: "Online" }).click();
  expect(location.pathname).toBe("/teacher/event/details");
  expect(get(routerStore)).toMatchObject({ assignment_id: 4, recurring_event_id: 7 });
});

test("back from what was opened, the same week is there; on any other way, today's", async () => {
  navigate("/teacher/assignments");
  const first = await render(Assignments);
  await server.next(LIST);
  await page.getByRole("button", { name: "Previous" }).click();
  const before = await server.next(LIST);
  const due_date = dayjs(before.params.start_date as string)
    .add(3, "day")
    .format(DATE);
  await before.reply({ result: [row(1, "Leaves", { due_date: `${due_date}T10:00:00` })] });
  await page.getByRole("button", { name: "Leaves" }).click();
  await first.unmount();

  navigate("/teacher/assignments");
  const second = await render(Assignments);
  expect((await server.next(LIST)).params.start_date).toBe(before.params.start_date);
  await second.unmount();

  navigate("/teacher/dashboard");
  navigate("/teacher/assignments");
  render(Assignments);
  expect((await server.next(LIST)).params.start_date).not.toBe(before.params.start_date);
});
