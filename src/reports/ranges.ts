import { keptFilter } from "../core/filters";
import { getLang, type TextKey } from "../core/language";
import type { Option } from "../core/records";
import { currentUTCDate, getLastDate } from "../core/values/time";
import { followDay } from "./follow-day";

/** Days as "YYYY-MM-DD". */
export type Period = { start_date: string; end_date: string };

/** The periods that reports are read for: "7 days" and "3 months" are counted back from today. */

const rangeOptions = (ranges: Partial<Record<TextKey, string>>): Option<string>[] =>
  (Object.entries(ranges) as [TextKey, string][]).map(([key, value]) => ({
    label: getLang(key),
    value,
  }));

/** What learners and teachers choose from. */
export const weeksDropdownData = () =>
  rangeOptions({
    last_seven_days: "7 days",
    last_fourteen_days: "14 days",
    last_thirty_days: "30 days",
    last_three_months: "3 months",
    last_six_months: "6 months",
    last_twelve_months: "12 months",
  });

export const CUSTOM = "custom";

/** What heads choose from. Today counts, so that "Last 7 days" begins 6 days ago. */
export const principalWeeksDropdownData = () =>
  rangeOptions({
    last_seven_days: "6 days",
    last_fourteen_days: "13 days",
    last_thirty_days: "29 days",
    last_three_months: "2 months",
    last_six_months: "5 months",
    last_twelve_months: "11 months",
    custom: CUSTOM,
  });

/** The period of an option as of today. */
export function periodOf(range: string): Period {
  const [count, unit] = range.split(" ");
  return { start_date: getLastDate(count, unit), end_date: currentUTCDate() };
}

/** A chosen period as pages keep it; `selectedWeek` is the option's value. */
export type ChosenRange = Period & { selectedWeek: string };

/**
 * The period last chosen on the pages that share a filter. Only a custom one keeps its dates:
 * "Last 7 days" must not show an old week.
 */
export function keptRange(filter: string, fallback = "11 months"): ChosenRange {
  followDay();
  const kept = keptFilter<ChosenRange>(filter);
  const { selectedWeek = fallback, start_date, end_date } = kept;
  if (selectedWeek !== CUSTOM) return { selectedWeek, ...periodOf(selectedWeek) };
  if (start_date && end_date) return { selectedWeek, start_date, end_date };
  return { selectedWeek: fallback, ...periodOf(fallback) };
}
