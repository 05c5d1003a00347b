/*
 * Fixes the clock and empties the filter store before each test, then checks that periods count
 * back from that day and that kept dates return only for a custom choice.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { getPersistedFilter, keepFilter } from "../core/filters";
import { filterStore } from "../core/stores";
import { keptRange, periodOf } from "./ranges";

vi.useFakeTimers();
beforeEach(() => {
  vi.setSystemTime("2024-03-31T21:30:00Z");
  filterStore.set({});
});

// February 2024 has no 31st, so one month back from 31 March lands on the 29th.
test.each([
  ["6 days", "2024-03-25"],
  ["1 months", "2024-02-29"],
])("%s begin on %s and end today", (range, start_date) => {
  expect(periodOf(range)).toEqual({ start_date, end_date: "2024-03-31" });
});

test("a kept choice is worked out anew; only dates of one's own stay", () => {
  const dates = { start_date: "2023-01-01", end_date: "2023-01-07" };
  keepFilter("filter", { selectedGrade: "7" });
  keepFilter("filter", { selectedWeek: "6 days", ...dates });
  expect(keptRange("filter")).toEqual({ selectedWeek: "6 days", ...periodOf("6 days") });
  // Names no dates, so the ones expected next come from the earlier call.
  keepFilter("filter", { selectedWeek: "custom" });
  expect(keptRange("filter")).toEqual({ selectedWeek: "custom", ...dates });
  expect(getPersistedFilter("filter")).toHaveProperty("selectedGrade", "7");
  expect(keptRange("other").selectedWeek).toBe("11 months");
});
