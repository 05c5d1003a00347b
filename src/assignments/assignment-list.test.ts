import { expect, test, vi } from "vitest";
import { userStore } from "../core/stores";
import "../texts/english.fixture";
import { filterStartedItems, learnerDueLines } from "./assignment-list";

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
