import { expect, test, vi } from "vitest";
import { userStore } from "../core/stores";
import "../texts/english.fixture";
import { dueDay, filterStartedItems, learnerDueLines } from "./assignment-list";

test("a learner far west of home sees work when it begins at home", () => {
  vi.useFakeTimers({ now: new Date("2026-05-10T17:00:00Z") });
  vi.stubEnv("TZ", "America/Lima");
  userStore.set({ time_zone: "Asia/Kabul" });
  const begun = { start_date: "2026-05-10T21:00:00" };
  const later = { start_date: "2026-05-10T22:00:00" };
  expect(filterStartedItems([begun, later, { start_date: null }])).toEqual([begun]);
  vi.setSystemTime("2026-05-10T20:00:00Z");
  expect(learnerDueLines("2026-05-11T08:00:00")).toEqual(["Due today", "08:00 AM"]);
});

test.each([
  ["teacher", "2026-05-10T20:30:00", "Asia/Kabul", "11/05/2026"],
  ["learner", "2026-05-11T01:00:00", "Asia/Kabul", "11/05/2026"],
  // A zone that the device doesn't know hides no work.
  ["teacher", "2026-05-10T20:30:00", "Afghanistan Standard Time", "10/05/2026"],
])("a %s's work of %s is due on the day of %s", (active_role, due_date, time_zone, day) => {
  vi.stubEnv("TZ", "UTC");
  userStore.set({ active_role, time_zone });
  expect(dueDay(due_date)).toBe(day);
});
