import dayjs from "dayjs";
import timezone from "dayjs/plugin/timezone";
import utc from "dayjs/plugin/utc";
import { get } from "svelte/store";
import { EnumRoles } from "../core/enums";
import { getLang, getLangOfComputedKey } from "../core/language";
import type { Id } from "../core/records";
import { userStore } from "../core/stores";
import { convertToLocalTime, userZone } from "../core/values/time";
import { ask, askForRows } from "../core/server/ask";

dayjs.extend(utc);
dayjs.extend(timezone);

/** Assignments and online classes as the lists of learners and teachers give them. */

export type AssignmentRow = {
  id: Id;
  assignment_id?: Id;
  class_id?: Id;
  title: string;
  subject?: string;
  alias?: string | null;
  grade?: string;
  section?: string;
  /** One of `EnumAssignmentType`: an online class is an event. */
  assignment_type: number;
  /** One of `EnumAssignmentStatus`; learners only. */
  assignment_status?: number;
  /** A learner's dates are in the time zone that the list was asked for, a teacher's in UTC. */
  start_date?: string | null;
  due_date?: string | null;
  /** UTC. */
  attempted_on?: string | null;

  // Teachers only; the first also says how many are invited to an event
  total_students?: number;
  total_submissions?: number;
  total_graded?: number | "null" | null;

  // Online classes only
  recurring_event_id?: Id;
  /** UTC times of day. */
  recurring_event_start_time?: string | null;
  recurring_event_end_time?: string | null;
  recurring_event_url?: string | null;
};

type AssignmentsSent = {
  /** 0 asks for all classes. */
  class_id: Id;
  /** Empty for all days. */
  start_date: string;
  end_date: string;
  page: number;
  is_calendar_view: 0 | 1;
  time_zone?: string;
};

declare module "../core/server/api" {
  interface Operations {
    learner_assignments: { sends: AssignmentsSent; gives: AssignmentRow[] };
    teacher_assignments: {
      sends: AssignmentsSent;
      gives: { result: AssignmentRow[]; total_pages: number };
    };
  }
}

const zoneOf = ({ time_zone }: { time_zone?: string }) =>
  time_zone || Intl.DateTimeFormat().resolvedOptions().timeZone;

/** What a list of all days asks for. */
export const allDays = (user: { time_zone?: string }) => ({
  start_date: "",
  end_date: "",
  is_calendar_view: 0 as const,
  time_zone: zoneOf(user),
});

/**
 * A learner's dates are what a clock in the learner's zone shows, wherever the device stands: they are
 * compared with what that clock shows now. Teachers' dates are turned into the same.
 */
const learnerDate = (date: string | null | undefined) => dayjs.utc(date ?? null);
const onOwnClock = (date: dayjs.Dayjs) => date.tz(userZone() ?? zoneOf({})).utc(true);
export const ownNow = () => onOwnClock(dayjs());

/** Learners see what has begun. */
export function filterStartedItems<Entry extends { start_date?: string | null }>(
  items: Entry[],
): Entry[] {
  const now = ownNow();
  return items.filter(({ start_date }) => learnerDate(start_date).isBefore(now));
}

/** Of the person who works here; a learner has those that have begun. */
export async function loadAssignments(
  fields: Omit<AssignmentsSent, "page">,
): Promise<AssignmentRow[] | undefined> {
  if (get(userStore).active_role === EnumRoles.TEACHER) {
    const reply = await ask("teacher_assignments", { ...fields, page: 1 });
    return reply && (reply.result ?? []);
  }
  const rows = await askForRows("learner_assignments", { ...fields, page: 1 });
  return rows && filterStartedItems(rows);
}

// Texts of a tile

export function classLabel({ alias, subject, grade, section }: AssignmentRow): string {
  return alias || [subject, grade, section].join("_");
}

export function eventTime(row: AssignmentRow): string {
  const times = [row.recurring_event_start_time, row.recurring_event_end_time];
  const day = row.due_date?.slice(0, 10);
  const text = times.map((time) => (time ? convertToLocalTime(time, day) : "")).join(" - ");
  // Most browsers write the halves of the day in English.
  return text.replace(/[AP]M/g, (half) => getLangOfComputedKey(half) ?? half);
}

function nearDay(date: dayjs.Dayjs, now: dayjs.Dayjs): "today" | "tomorrow" | undefined {
  if (date.isSame(now, "day")) return "today";
  if (date.isSame(now.add(1, "day"), "day")) return "tomorrow";
}

const DAY = "DD/MM/YYYY";
const timeOf = (date: dayjs.Dayjs) =>
  `${date.format("hh:mm")} ${getLangOfComputedKey(date.format("A"))}`;
const dayAndTime = (date: dayjs.Dayjs) => `${date.format(DAY)}, ${timeOf(date)}`;

/**
 * When something is due on the clock of the person who works here. Of an online class a teacher is told
 * the day; its UTC time of day may make another one of it.
 */
export function dueMoment(due_date: string | null | undefined, time?: string | null): dayjs.Dayjs {
  if (get(userStore).active_role !== EnumRoles.TEACHER) return learnerDate(due_date);
  const due = learnerDate(due_date && time ? `${due_date.slice(0, 10)}T${time}` : due_date);
  return due.isValid() ? onOwnClock(due) : due;
}

/** The day on which something is due where the person who works here lives: "05/01/2024" */
export const dueDay = (due_date: string): string => dueMoment(due_date).format(DAY);

/** "- Due 05/01/2024" */
export function teacherDueLine(due_date: string): string {
  const due = dueMoment(due_date);
  const day = nearDay(due, ownNow());
  return day ? (getLang(`dash_due_${day}`) ?? "") : `${getLang("due")} ${due.format(DAY)}`;
}

/** "Due Date" over "05/01/2024, 03:00 PM", or "Due today" over the time alone. */
export function learnerDueLines(due_date: string): [title: string | undefined, time: string] {
  const due = learnerDate(due_date);
  const day = nearDay(due, ownNow());
  return day ? [getLang(`due_${day}`), timeOf(due)] : [getLang("due_date"), dayAndTime(due)];
}

export const attemptDay = (attempted_on: string) => dayAndTime(dayjs.utc(attempted_on).local());
