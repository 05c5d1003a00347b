import { beforeEach, describe, expect, test, vi } from "vitest";
import { provideTexts } from "../language";
import { setUserStore } from "../stores";
import * as time from "./time";
import { showToast } from "../toast";

vi.mock("../toast", () => ({ showToast: vi.fn() }));

const TEXTS = {
  today: "Today",
  yesterday: "Yesterday",
  tomorrow: "Tomorrow",
  AM: "a.m.",
  PM: "p.m.",
  at: "at",
  January: "Janvier",
  February: "Février",
  March: "Mars",
  December: "Décembre",
  Just_now: "Just now",
  min_ago: "min ago",
  mins_ago: "mins ago",
  hr_ago: "hr ago",
  hrs_ago: "hrs ago",
  startdate_larger_then_currentdate: "start",
  enddate_larger_then_currentdate: "end",
  startdate_larger_then_enddate: "order",
};
provideTexts("en", TEXTS, async () => ({}));

/** 02:00 on 6 January in Kabul, where the day is ahead of the UTC day. */
const startInKabul = vi.hoisted(() => () => {
  vi.stubEnv("TZ", "Asia/Kabul");
  vi.useFakeTimers({ now: new Date("2024-01-05T21:30:00Z") });
});
vi.hoisted(() => startInKabul());

beforeEach(() => {
  startInKabul();
  setUserStore({});
});

test.each([
  ["2024-01-05 20:00:00", "default", "Today", "12:30 a.m."],
  ["2024-01-05 19:00:00", "default", "Yesterday", "11:30 p.m."],
  ["2024-01-05T19:00:00", "default_small", "yesterday", "11:30 p.m."],
  ["2024-01-06 19:30:00", "default", "Tomorrow", "12:00 a.m."],
  ["2024-01-07 19:30:00", "default", "08/01/2024", "12:00 a.m."],
  ["2024-01-05 20:00:00", "digits", "06/01/2024", "12:30 a.m."],
  [new Date("2024-01-05T20:00:00Z"), "default", "Today", "12:30 a.m."],
  [undefined, "default", "Invalid Date", "Invalid Date"],
])("the UTC time %s in mode %s is %s, %s", (date, mode, day, clock) => {
  expect(time.getLocalDateObject(date, mode)).toEqual({ date: day, time: clock });
});

test("dates are written for the device's zone", () => {
  expect(time.getCurrentDateAndTime()).toBe("2024-01-06T02:00:00");
  expect(time.getUTCSyncDate()).toBe("2024-01-05T21:30:00");
  expect(time.getCurrentDate("2024-01-06")).toEqual({
    dayNum: "6",
    day: "Sat",
    date: "Jan 6, 2024",
    isToday: true,
  });
  expect(time.getDayNameFromDate("2024-01-06")).toBe("Saturday");
  expect(time.formatDateTime("2024-01-05 22:34:00")).toBe("Jan 6, 24 3:04 AM");
  expect(time.formateDateAndTime("2024-01-31 22:04:09")).toBe("2024-02-01 02:34");
  expect(time.formateToDate("2024-03-05")).toBe("3/5/2024");
  expect(time.changeDate(true, "2024-02-29")).toBe("2024-03-01T00:00:00+04:30");
  expect(time.changeDate(false, "2024-03-01T10:00:00")).toBe("2024-02-29T10:00:00+04:30");
});

test.each([
  [1, "st"],
  [2, "nd"],
  [3, "rd"],
  [4, "th"],
  [11, "th"],
  [12, "th"],
  [13, "th"],
  [21, "st"],
  [22, "nd"],
  [23, "rd"],
  [30, "th"],
])("January %i%s", (day, suffix) => {
  const date = `2024-01-${String(day).padStart(2, "0")}`;
  expect(time.formatDate(date)).toBe(`January ${day}${suffix}, 2024`);
});

test("a server's time is of the day that it is here", () => {
  const night = "2024-01-05 20:00:00";
  expect(time.formatDate(night)).toBe("January 6th, 2024");
  expect(time.formateToDate(night)).toBe("1/6/2024");
  expect(time.formatDateAccordingToTimeZone(night)).toBe("6 January");
});

describe("in the zone of the signed-in user", () => {
  test("a day and a time of day may differ from the device's", () => {
    expect(time.formatDateAccordingToTimeZone("2024-01-31T22:00:00Z")).toBe("1 February");
    expect(time.convertToLocalTime("15:04:00")).toMatch(/^7:34\sPM$/);
    setUserStore({ time_zone: "America/New_York" });
    expect(time.formatDateAccordingToTimeZone("2024-01-31T22:00:00Z")).toBe("31 January");
    expect(time.convertToLocalTime("15:04:00")).toMatch(/^10:04\sAM$/);
  });

  test("a zone that the device does not know is the device's own", () => {
    setUserStore({ time_zone: "Pakistan Standard Time" });
    expect(time.convertToLocalTime("15:04:00")).toMatch(/^7:34\sPM$/);
  });

  test("what is no date fails", () => {
    expect(() => time.formatDateAccordingToTimeZone("soon")).toThrow("Invalid date format");
    expect(() => time.formatDateAccordingToTimeZone(undefined)).toThrow("Invalid date format");
  });
});

test.each([
  ["2024-01-05 21:29:40", "Just now"],
  ["2024-01-05 21:33:00", "Just now"],
  ["2024-01-05 21:28:50", "1 min ago"],
  ["2024-01-05 20:31:00", "59 mins ago"],
  ["2024-01-05 19:50:00", "1 hr ago"],
  ["2024-01-04 21:31:00", "23 hrs ago"],
  ["2024-01-04 21:30:00", "5th Janvier at 2:00 a.m."],
  ["2023-12-05 16:30:00", "5th Décembre at 9:00 p.m."],
])("a post of %s came %s", (date, text) => {
  expect(time.getDifferenceInDurationTime(time.getDuration(date), date)).toBe(text);
});

test("a duration without whole days may still be a month", () => {
  const parts = { years: 0, months: 1, days: 0, hours: 5, minutes: 0 };
  expect(time.getDifferenceInDurationTime(parts, "2023-12-05 16:30:00")).toMatch(/^5th/);
});

test("ranges begin at the UTC date", () => {
  expect(time.getLastDate(7, "days")).toBe("2023-12-29");
  expect(time.getLastDate("11", "Months")).toBe("2023-02-05");
  vi.setSystemTime(new Date("2024-03-31T12:00:00Z"));
  expect(time.getLastDate(1, "months")).toBe("2024-02-29");
});

test("month options start with the first day and skip no short month", () => {
  expect(time.getMonthsWithYear("2023-12-31T08:00:00", "2024-03-01T08:00:00")).toEqual([
    { label: "Décembre 23", value: "2023-12-01T08:00:00" },
    { label: "Janvier 24", value: "2024-01-01T08:00:00" },
    { label: "Février 24", value: "2024-02-01T08:00:00" },
    { label: "Mars 24", value: "2024-03-01T08:00:00" },
  ]);
  expect(time.getMonthsWithYear("2024-02-10T08:00:00", "2024-03-01T07:00:00")).toHaveLength(2);
  expect(time.getMonthsWithYear("2024-03-02", "2024-02-01")).toEqual([]);
  expect(time.getMonthsWithYear("never", "2024-02-01")).toEqual([]);
});

test("the earliest start passes over rows without one", () => {
  const rows = [{ start_date: "2024-02-01" }, {}, { start_date: "2023-09-01" }];
  expect(time.getMinimumDateFromArray(rows)).toBe("2023-09-01");
  expect(time.getMinimumDateFromArray([])).toBe("9999-12-31T04:30:00");
});

test("differences are cut to whole units", () => {
  expect(time.differenceInDates("2024-01-01T00:00:00", "2024-01-03T23:00:00")).toBe(2);
  expect(time.differenceInDates("2024-01-03T23:00:00", "2024-01-01T00:00:00")).toBe(-2);
  expect(time.differenceInDates("2024-01-31", "2024-02-28", "months")).toBe(0);
  expect(time.differenceInDates("", "2024-02-29")).toBeNaN();
});

test("a date lies ahead or not", () => {
  expect(time.isTimePast("2024-01-06T21:30:00Z")).toBe(true);
  expect(time.isTimePast("2024-01-04T21:30:00Z")).toBe(false);
  expect(time.isTimePast(null)).toBe(false);
  expect(time.isTimePast("")).toBe(false);
});

test("a program left open overnight is in the next day", () => {
  vi.setSystemTime(new Date("2024-01-07T00:00:00Z"));
  expect(time.currentUTCDate()).toBe("2024-01-07");
});

test.each([
  ["2024-01-01", "2024-01-06", undefined],
  ["2024-01-06", "2024-01-06", undefined],
  ["2024-01-07", "2024-01-01", "start"],
  ["2024-01-01", "2024-01-07", "end"],
  ["2024-01-05", "2024-01-01", "order"],
])("the range from %s to %s: %s", (start, end, fault) => {
  vi.mocked(showToast).mockClear();
  expect(time.checkDateValidity(start, end)).toBe(fault === undefined);
  expect(vi.mocked(showToast).mock.calls).toEqual(fault ? [[fault]] : []);
});

test("west of Greenwich the program's own end date is no future date", async () => {
  vi.stubEnv("TZ", "America/New_York");
  vi.setSystemTime(new Date("2024-01-06T02:00:00Z"));
  vi.resetModules();
  const { checkDateValidity, currentUTCDate } = await import("./time");
  expect(currentUTCDate()).toBe("2024-01-06");
  expect(checkDateValidity("2024-01-01", currentUTCDate())).toBe(true);
});
