import dayjs from "dayjs";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { page, userEvent } from "vitest/browser";
import { EnumAssignmentType } from "../core/enums";
import * as clipboard from "../core/host/clipboard";
import { userStore } from "../core/stores";
import AssignmentCard from "./AssignmentCard.svelte";
import type { AssignmentRow } from "./assignment-list";

vi.mock("../core/host/clipboard", { spy: true });

const card = (fields: Partial<AssignmentRow>): AssignmentRow => ({
  id: 1,
  title: "Leaves",
  subject: "Biology",
  grade: "9",
  section: "A",
  assignment_type: EnumAssignmentType.GRADED,
  ...fields,
});
const row = () => page.getByRole("listitem");
/** Counted by the calendar of the account's zone: in the evening it is another day on the device. */
const inDays = (days: number, time: string) =>
  `${dayjs.utc().add(days, "day").format("YYYY-MM-DD")}T${time}`;

beforeEach(() => userStore.set({ active_role: "learner", time_zone: "UTC" }));

test("a learner sees when work is due, as the server says it, and in the calendar how far it is", async () => {
  const screen = render(AssignmentCard, {
    cards: [card({ due_date: inDays(1, "23:30:00") })],
    clicked: vi.fn(),
  });
  await expect.element(row()).toHaveTextContent(/Leaves.*Biology_9_A.*Due tomorrow 11:30 PM/);
  await screen.rerender({ cards: [card({ due_date: "2031-02-03T08:05:00" })] });
  await expect.element(row()).toHaveTextContent("Due Date 03/02/2031, 08:05 AM");

  const done = card({ assignment_status: 2, attempted_on: "2031-02-03T08:05:00" });
  await screen.rerender({ cards: [done], isCalendarCard: true });
  await expect.element(row()).toHaveTextContent(/Attempt On 03\/02\/2031, 12:35 PM.*Graded/);
  await expect.element(page.getByRole("img", { name: "Completed" })).toBeVisible();
  await screen.rerender({ cards: [card({ assignment_status: 0 })] });
  await expect.element(row()).toHaveTextContent("Unsubmitted");
  expect(page.getByRole("img", { name: "Completed" }).elements()).toEqual([]);
});

test("a teacher copies the link of an online class without opening it", async () => {
  userStore.set({ active_role: "teacher", time_zone: "UTC" });
  vi.mocked(clipboard.copyText).mockResolvedValue(true);
  const clicked = vi.fn();
  const event = card({
    assignment_type: EnumAssignmentType.EVENT,
    total_students: 24,
    recurring_event_start_time: "09:00:00",
    recurring_event_end_time: "09:45:00",
    recurring_event_url: "https://meet.test/1",
  });
  render(AssignmentCard, { cards: [event], clicked });
  await expect.element(row()).toHaveTextContent(/9:00.AM - 9:45.AM.*24.*Invited/);
  const copy = page.getByRole("button", { name: "Copy Link" });
  await copy.click();
  (copy.element() as HTMLElement).focus();
  await userEvent.keyboard("{Enter}");
  expect(vi.mocked(clipboard.copyText).mock.calls).toEqual([
    ["https://meet.test/1"],
    ["https://meet.test/1"],
  ]);
  expect(clicked).not.toHaveBeenCalled();
  await page.getByRole("button", { name: "Leaves" }).click();
  expect(clicked).toHaveBeenCalledExactlyOnceWith(event);
});
