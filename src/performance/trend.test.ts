/*
 * Checks how trendSeries turns a report into labels and values: many months are joined into
 * quarters or years where the window is narrow, and days are placed by their date up to the end of
 * the period.
 */
import { expect, test, vi } from "vitest";
import { provideTexts } from "../core/language";
import { trendSeries } from "./trend";

const names =
  "jan feb mar apr may jun jul aug sep oct nov dec thursday friday saturday sunday".split(" ");
provideTexts("en", Object.fromEntries(names.map((name) => [name, name])), async () => ({}));
// Today is the end of the first period of days below, and eight days past the end of the second.
vi.useFakeTimers({ now: new Date("2024-03-10T12:00:00Z") });

/** As many months as wanted, from October 2022; there were holidays in the second and the fourth. */
const months = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    month: ((index + 9) % 12) + 1,
    year: 2022 + Math.floor((index + 9) / 12),
    data_avg: index === 1 || index === 3 ? null : 80 - index,
  }));
const monthly = (count: number, isNarrow: boolean) =>
  trendSeries({ report: months(count), is_month_wise: true, end_date: "" }, isNarrow);

test("a phone shows many months as quarters or years, a wide window as they are", () => {
  expect(monthly(12, true).labels.slice(0, 4)).toEqual(["oct", "nov", "dec, 2022", "jan"]);
  const quarters = monthly(13, true);
  // October's 80 and December's 78 make 79. November is null and left out; counted as 0, it would
  // pull the quarter down to about 53.
  expect([quarters.labels[0], quarters.values[0]]).toEqual(["2022-Q4", 79]);
  // October 2022 to October 2024 touches three years.
  expect(monthly(25, true).labels).toEqual(["2022", "2023", "2024"]);
  expect(monthly(25, false).labels).toHaveLength(25);
});

test("days stand where they belong, whatever the report's order", () => {
  const days = [
    { date_range: "2024-03-10T00:00:00.000Z", data_avg: 60 },
    { date_range: "2024-03-01T00:00:00.000Z", data_avg: 99 },
    { date_range: "2024-03-09T00:00:00.000Z", data_avg: null },
    { date_range: "2024-03-08T00:00:00.000Z", data_avg: 40 },
  ];
  const valuesUntil = (end_date: string) =>
    trendSeries({ report: days, is_month_wise: false, end_date }, true).values;
  // These are 7 to 10 March: the 7th is missing and the 9th is null, so both give 0, and the 99 of
  // the 1st lies outside.
  expect(valuesUntil("2024-03-10")).toEqual([0, 40, 0, 60]);
  // A period of one's own may be long over.
  expect(valuesUntil("2024-03-02")).toEqual([0, 0, 99, 0]);
});
