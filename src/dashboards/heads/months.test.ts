/*
 * Checks which months `monthSeries` puts on the chart, which scores it finds for them and which
 * place it marks, with the clock held at the last evening of a month.
 */
import { expect, test, vi } from "vitest";
import { monthSeries } from "./months";

vi.useFakeTimers({ now: new Date("2024-03-31T23:30:00") });

/**
 * Both are of February, so a lookup by month alone could confuse them.
 */
const scores = [
  { summary_month: 2, summary_year: 2024, avg_lessons_score: 71.5 },
  { summary_month: 2, summary_year: 2023, avg_lessons_score: 12 },
];
const ALL = { month: 0, year: 0 };

test.each(["UTC", "America/New_York", "Asia/Kabul"])("months are the same in %s", (zone) => {
  vi.stubEnv("TZ", zone);
  // Set again after the zone changes, since these parts are read as local time: 23:30 in New York
  // is already April in UTC.
  vi.setSystemTime(new Date(2024, 2, 31, 23, 30));
  expect(monthSeries(scores, "2023-12", { month: 2, year: 2024 })).toEqual({
    labels: ["Dec 2023", "Jan 2024", "Feb 2024", "Mar 2024"],
    values: [0, 0, 71.5, 0],
    marked: 2,
  });
});

test("a longer time, or one whose beginning is unknown, shows the last year", () => {
  // From May 2020 to March 2024 there are 47 months, cut to 12.
  for (const first of ["2020-05", "0"]) {
    const { labels, marked } = monthSeries(scores, first, ALL);
    expect([labels.length, labels[0], marked]).toEqual([12, "Apr 2023", undefined]);
  }
});
