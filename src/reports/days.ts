import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import { getLang } from "../core/language";

dayjs.extend(utc);

const WEEK = 7;

/** A month's short name in the interface language; month 1 is the first. */
export const monthName = (month: number) =>
  getLang("jan feb mar apr may jun jul aug sep oct nov dec".split(" ")[month - 1]) ?? "";

/**
 * What charts of that many days ending today (UTC) stand on, oldest first. A week is labelled with
 * its weekdays; of a longer time today and the last day of each month bear the month's name.
 */
export function lastDays(count: number): { date: string; label: string }[] {
  const today = dayjs.utc();
  return Array.from({ length: count }, (_, index) => {
    const day = today.subtract(count - 1 - index, "day");
    const isNamed = index === count - 1 || day.date() === day.daysInMonth();
    const month = isNamed ? `${monthName(day.month() + 1)} ` : "";
    const label =
      count <= WEEK ? (getLang(day.format("dddd").toLowerCase()) ?? "") : month + day.date();
    return { date: day.format("YYYY-MM-DD"), label };
  });
}
