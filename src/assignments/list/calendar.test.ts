import dayjs from "dayjs";
import { expect, test } from "vitest";
import { provideTexts } from "../../core/language";
import { userStore } from "../../core/stores";
import { byDueDay, daysOf, keyOf, mondayOf, titleOf, type View } from "./calendar";

provideTexts(
  "en",
  { dec: "Dec", jan: "Jan", feb: "Feb", February: "February", sunday: "Sunday" },
  async () => ({}),
);

test.each<[View, string, string, string, string]>([
  ["week", "2026-01-04", "2025-12-29", "2026-01-04", "Dec 29 - Jan 4, 2026"],
  ["week", "2026-01-05", "2026-01-05", "2026-01-11", "Jan 5 - Jan 11, 2026"],
  ["month", "2028-02-10", "2028-02-01", "2028-02-29", "February 2028"],
  ["day", "2026-02-01", "2026-02-01", "2026-02-01", "Sunday, Feb 1, 2026"],
])("the %s of %s", (view, date, first, last, title) => {
  const cursor = dayjs(date);
  const days = daysOf(view, view === "week" ? mondayOf(cursor) : cursor);
  expect([days[0], days.at(-1)!].map(keyOf)).toEqual([first, last]);
  expect(titleOf(view, days)).toBe(title);
});

test("an online class stands on the day on which it begins where its teacher lives", () => {
  userStore.set({ active_role: "teacher", time_zone: "Pacific/Auckland" });
  const due_date = "2026-01-08T00:00:00";
  const row = { id: 1, title: "", assignment_type: 3, due_date };
  const event = { ...row, recurring_event_start_time: "20:00:00" };
  expect([...byDueDay([event]).keys()]).toEqual(["2026-01-09"]);
  userStore.set({});
});

test("what is due stands on the day that the server names, in the order of the list", () => {
  const row = (id: number, due_date: string | null) => ({
    id,
    due_date,
    title: "",
    assignment_type: 2,
  });
  const rows = [row(1, "2026-01-05T23:30:00"), row(2, null), row(3, "2026-01-05T00:00:00.000Z")];
  expect(byDueDay(rows).get("2026-01-05")).toEqual([rows[0], rows[2]]);
});
