/*
 * Checks the dates and labels of lastDays against a clock that stands still.
 */
import { expect, test, vi } from "vitest";
import { provideTexts } from "../core/language";
import { lastDays } from "./days";

provideTexts(
  "en",
  { friday: "Friday", thursday: "Thursday", feb: "Feb", mar: "Mar" },
  async () => ({}),
);
vi.useFakeTimers({ now: new Date("2024-03-01T02:00:00Z") });
// In New York it is still 21:00 on 29 February, so counting in local time would end a day early.
vi.stubEnv("TZ", "America/New_York");

test("a week is labelled with weekdays, a longer time with dates; the last day is today", () => {
  expect(lastDays(2)).toEqual([
    { date: "2024-02-29", label: "Thursday" },
    { date: "2024-03-01", label: "Friday" },
  ]);
  const labels = lastDays(30).map(({ label }) => label);
  expect(labels.slice(-3)).toEqual(["28", "Feb 29", "Mar 1"]);
});
