import dayjs, { type Dayjs } from "dayjs";
import utc from "dayjs/plugin/utc";
import { getLangOfComputedKey } from "../../core/language";
import { type AssignmentRow, dueMoment, ownNow } from "../assignment-list";

dayjs.extend(utc);

/** The days that the calendar shows, and what is due on each. */

export type View = "month" | "week" | "day";

const DATE = "YYYY-MM-DD";
export const keyOf = (day: Dayjs) => day.format(DATE);
/** On the clock of the person who works here, as all days of the calendar. */
export const today = () => dayjs(keyOf(ownNow()));
export const isToday = (day: Dayjs) => keyOf(day) === keyOf(ownNow());

/** Weeks run from Monday to Sunday. */
export const mondayOf = (day: Dayjs) => day.startOf("day").subtract((day.day() + 6) % 7, "day");

export const daysFrom = (first: Dayjs, count: number): Dayjs[] =>
  Array.from({ length: count }, (_, index) => first.add(index, "day"));

/** The cursor is the first day of a week, the day itself, or any day of a month. */
export function daysOf(view: View, cursor: Dayjs): Dayjs[] {
  if (view === "month") return daysFrom(cursor.startOf("month"), cursor.daysInMonth());
  return daysFrom(cursor, view === "week" ? 7 : 1);
}

export type DueRows = Map<string, AssignmentRow[]>;

/** By the day on the clock of the person who works here. */
export function byDueDay(rows: AssignmentRow[]): DueRows {
  const days: DueRows = new Map();
  for (const row of rows) {
    const day = keyOf(dueMoment(row.due_date, row.recurring_event_start_time));
    days.set(day, [...(days.get(day) ?? []), row]);
  }
  return days;
}

// Titles, such as "Jan 5 - Jan 11, 2026"

const nameOf = (day: Dayjs) => day.format("dddd").toLowerCase();
export const weekday = (day: Dayjs) => getLangOfComputedKey(day.format("ddd").toLowerCase());
export const shortWeekday = (day: Dayjs) => getLangOfComputedKey(`${nameOf(day)}_short`);
const monthAndDay = (day: Dayjs) =>
  `${getLangOfComputedKey(day.format("MMM").toLowerCase())} ${day.date()}`;

export const dayTitle = (day: Dayjs) =>
  `${getLangOfComputedKey(nameOf(day))}, ${monthAndDay(day)}, ${day.year()}`;

export function titleOf(view: View, days: Dayjs[]): string {
  const [first] = days;
  const last = days.at(-1)!;
  if (view === "month") return `${getLangOfComputedKey(first.format("MMMM"))} ${first.year()}`;
  if (view === "day") return dayTitle(first);
  return `${monthAndDay(first)} - ${monthAndDay(last)}, ${last.year()}`;
}
