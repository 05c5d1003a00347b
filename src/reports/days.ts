import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import { getLangOfComputedKey } from "../core/language";

dayjs.extend(utc);

const WEEK = 7;

/** A month's short name in the interface language; month 1 is the first. */
const monthName = (month: number) =>
  getLangOfComputedKey("jan feb mar apr may jun jul aug sep oct nov dec".split(" ")[month - 1]) ??
  "";

/** Decembers bear their year, so that one sees where it turns. */
const monthLabel = ({ month = 1, year }: { month?: number; year?: number }) =>
  month === 12 ? `${monthName(month)}, ${year}` : monthName(month);

/**
 * What charts of that many days stand on, oldest first; the last one is today (UTC) unless another is
 * given. A week is labelled with its weekdays; of a longer time the last day and the last one of each
 * month bear the month's name.
 */
export function lastDays(count: number, end?: string): { date: string; label: string }[] {
  const last = dayjs.utc(end);
  return Array.from({ length: count }, (_, index) => {
    const day = last.subtract(count - 1 - index, "day");
    const isNamed = index === count - 1 || day.date() === day.daysInMonth();
    const month = isNamed ? `${monthName(day.month() + 1)} ` : "";
    const label =
      count <= WEEK
        ? (getLangOfComputedKey(day.format("dddd").toLowerCase()) ?? "")
        : month + day.date();
    return { date: day.format("YYYY-MM-DD"), label };
  });
}

/** One entry for each day up to `end_date` or, with `is_month_wise`, for each month. */
export type OverTime<Entry> = { report: Entry[]; is_month_wise: boolean; end_date: string };

export type Series = { labels: string[]; values: number[] };

/**
 * A report's entries as a chart shows them: one for each month as they stand, or laid on the days
 * that were asked for. A day without an entry counts as 0.
 */
export function seriesOf<Entry extends { month?: number; year?: number }>(
  { report, is_month_wise, end_date }: OverTime<Entry>,
  dayOf: (entry: Entry) => string | undefined,
  valueOf: (entry: Entry) => number,
): Series {
  if (is_month_wise) return { labels: report.map(monthLabel), values: report.map(valueOf) };
  const known = new Map(
    report.filter(valueOf).map((entry) => [dayOf(entry)?.slice(0, 10), valueOf(entry)]),
  );
  const days = lastDays(report.length, end_date);
  return {
    labels: days.map(({ label }) => label),
    values: days.map(({ date }) => known.get(date) ?? 0),
  };
}
