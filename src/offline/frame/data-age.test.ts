import { afterEach, expect, test, vi } from "vitest";
import { deviceData } from "../device-data";
import { getDifferenceInDays, isExpired, isSyncDue } from "./data-age";

vi.hoisted(() => {
  vi.stubEnv("TZ", "Asia/Kabul");
  vi.useFakeTimers({ now: new Date("2026-05-03T06:00:00Z") });
});

afterEach(() => void vi.restoreAllMocks());

/** Synchronised at 10:00 UTC on 1 May. */
const MARK = "2026-05-01 08:00:00";

test.each([
  ["2026-05-02T09:00:00Z", MARK, 0],
  ["2026-05-02T11:00:00Z", MARK, 1],
  ["2026-05-31T10:00:00Z", MARK, 30],
  ["2026-04-30T20:00:00Z", MARK, 0],
  ["2026-04-30T09:00:00Z", MARK, -1],
  ["2026-05-31T10:00:00Z", "", 0],
  ["2026-05-31T10:00:00Z", "null", 0],
])("at %s the data of %j is %i days old", async (now, mark, days) => {
  vi.setSystemTime(now);
  vi.spyOn(deviceData, "getLastSyncDateFromDB").mockResolvedValue(mark);
  expect(await getDifferenceInDays()).toBe(days);
});

test("30 days are too many, 29 are not", () => {
  expect([29, 30].map(isExpired)).toEqual([false, true]);
});

test.each([
  [undefined, true],
  ["", false],
  ["2026-05-01T20:00:00", true],
  ["2026-05-02T20:00:00", false],
])("after a synchronisation at %j another is due on 3 May: %s", (last, isDue) => {
  vi.setSystemTime("2026-05-03T06:00:00Z");
  expect(isSyncDue(last)).toBe(isDue);
});
