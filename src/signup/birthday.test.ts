/*
 * Feeds typed texts to the birthday parser and compares the days that come out.
 */
import { expect, test } from "vitest";
import { BIRTHDAY } from "./birthday";

test.each([
  ["2010-03-05", "2010-03-05"],
  [" 2010/3/5 ", "2010-03-05"],
  ["۲۰۱۰-۰۳-۰۵", "2010-03-05"],
  ["5/3/2010", "Invalid Date"],
  ["2010", "Invalid Date"],
  ["2010-13-05", "Invalid Date"],
])("%j is the day %s", (typed, day) => {
  const date = BIRTHDAY.parseDate(typed);
  // Swedish dates are written year-month-day, in local time like the parsed date.
  expect(Number.isNaN(date.getTime()) ? String(date) : date.toLocaleDateString("sv")).toBe(day);
});
