import { beforeEach, expect, test, vi } from "vitest";
import { ScheduleForm } from "./schedule-form.svelte";

let form: ScheduleForm;

beforeEach(() => {
  vi.stubEnv("TZ", "Asia/Karachi");
  form = new ScheduleForm();
  form.title = "Questions";
  form.event_url = "https://meet.test/7a";
  form.class_id = 5;
  form.learners.chosen = "12,1";
  // A Wednesday
  form.start_date = "2026-01-07";
});

test.each<[string, (form: ScheduleForm) => void, object]>([
  ["once", () => {}, { recurrance_type: 0, total_recurring_weeks: 0, end_date: "2026-01-11" }],
  [
    "every day",
    (form) => {
      form.chooseFrequency(1);
      form.total_recurring_weeks = 3;
    },
    { recurrance_type: 1, total_recurring_weeks: 3, end_date: "2026-01-25", days_of_week: [] },
  ],
  [
    "on two days a week",
    (form) => {
      form.chooseFrequency(2);
      ["Monday", "Thursday"].forEach((day) => form.toggleDay(day));
    },
    { recurrance_type: 2, total_recurring_weeks: 1, days_of_week: ["Monday", "Thursday"] },
  ],
  [
    "on a day that is over in the first week",
    (form) => {
      form.chooseFrequency(2);
      form.toggleDay("Tuesday");
    },
    { start_date: "2026-01-13", end_date: "2026-01-18", days_of_week: ["Tuesday"] },
  ],
  [
    "on Mondays from a Sunday on",
    (form) => {
      form.start_date = "2026-01-11";
      form.chooseFrequency(2);
      form.toggleDay("Monday");
    },
    { start_date: "2026-01-12", end_date: "2026-01-18" },
  ],
  [
    "on chosen dates",
    (form) => {
      form.toggleDay("Monday");
      form.chooseFrequency(3);
      form.custom_dates = ["2026-01-08"];
    },
    {
      recurrance_type: 3,
      total_recurring_weeks: 0,
      days_of_week: [],
      custom_dates: ["2026-01-08"],
    },
  ],
])("a class that takes place %s", (_name, choose, expected) => {
  choose(form);
  expect(form.isValid).toBe(true);
  expect(form.toRecord()).toMatchObject({
    class_ids: "5",
    user_ids: "12,1",
    start_time: "06:00:00",
    end_time: "07:00:00",
    ...expected,
  });
});

test("every day of the week is daily, and one day less is weekly", () => {
  form.chooseFrequency(1);
  form.toggleDay("Sunday");
  expect([form.frequency, form.days_of_week.length]).toEqual([2, 6]);
  form.toggleDay("Sunday");
  expect(form.frequency).toBe(1);
});

test("a class doesn't end before it begins", () => {
  form.chooseTime("start_time", "1:00 PM");
  expect(form.end_time).toBe("1:00 PM");
  form.chooseTime("end_time", "12:30 AM");
  expect(form.end_time).toBe("1:00 PM");
});

test.each<[string, (form: ScheduleForm) => void]>([
  ["a link", (form) => (form.event_url = "")],
  ["a first day", (form) => (form.start_date = "")],
  ["learners", (form) => (form.learners.chosen = "")],
  ["a day of the week", (form) => form.chooseFrequency(2)],
  ["a date", (form) => form.chooseFrequency(3)],
])("a form without %s cannot be sent", (_name, choose) => {
  choose(form);
  expect(form.isValid).toBe(false);
});

test("a form that is taken up on a later day has lost the days that are over", () => {
  form.chooseFrequency(3);
  form.custom_dates = ["2026-01-08", "2026-01-12"];
  vi.setSystemTime("2026-01-10T12:00:00+05:00");
  const later = new ScheduleForm();
  expect(later.draft).toBeUndefined();
  later.takeUp(form.draft!);
  vi.useRealTimers();
  expect(later).toMatchObject({
    title: "Questions",
    frequency: 3,
    start_date: "2026-01-10",
    custom_dates: ["2026-01-12"],
  });
});

test.each([
  ["America/New_York", "8:00 PM", { start_date: "2026-01-10", days_of_week: ["Saturday"] }],
  ["Pacific/Auckland", "9:00 AM", { start_date: "2026-01-08", days_of_week: ["Thursday"] }],
  ["Asia/Kabul", "9:00 AM", { start_date: "2026-01-09", days_of_week: ["Friday"] }],
])("a class on Fridays in %s at %s has the days of its UTC times", (zone, time, expected) => {
  vi.stubEnv("TZ", zone);
  form.start_date = "2026-01-09";
  form.chooseFrequency(2);
  form.toggleDay("Friday");
  form.start_time = time;
  expect(form.toRecord()).toMatchObject(expected);
});

test("a class after the clocks have changed begins when it was said to", () => {
  vi.stubEnv("TZ", "Europe/London");
  form.start_date = "2026-04-08";
  expect(form.toRecord()).toMatchObject({ start_time: "10:00:00", end_time: "11:00:00" });
});
