/*
 * Keeps the online classes of each school and shows them as calendar rows among the assignments.
 * create_schedule stores one event per class with its days already worked out, and eventRows later
 * turns those days into rows for whoever asks. A row carries two ids, the event's own and that of
 * one occurrence, and event_details needs both to find its way back. All of them share the array
 * that events(school) returns and change it in place, so it must be the same array at each call.
 */
import dayjs from "dayjs";
import timezone from "dayjs/plugin/timezone";
import utc from "dayjs/plugin/utc";
import type { AssignmentRow } from "../../src/assignments/assignment-list";
import { EnumRepeatType } from "../../src/choices/administration";
import type { ClassEventRecord } from "../../src/classes/events/class-events";
import { EnumAssignmentType, EnumRoles } from "../../src/core/enums";
import type { Sent } from "../../src/core/server/api";
import { TIME } from "../assignments";
import { type Handlers, refuse } from "../operation";
import { perSchool, type School } from "../per-school";
import type { Account } from "../people";
import { classesOf } from "./classes";

// The timezone plugin builds on the utc one, and tz() below needs both.
dayjs.extend(utc);
dayjs.extend(timezone);

/** Online classes. */

const DAY = "YYYY-MM-DD";

/** Each occurrence has an id of its own, from this one on. */
const FIRST_OCCURRENCE = 50_000;

/**
 * One event belongs to one class. Without learners the whole class is invited; with them, only
 * those user ids.
 */
type Event = Omit<ClassEventRecord, "class_ids" | "user_ids"> & {
  id: number;
  class_id: number;
  learners?: number[];
  created_on: dayjs.Dayjs;
  occurrences: { id: number; day: string }[];
};

const events = perSchool((): Event[] => []);

/**
 * Lists the days on which the event takes place, as text. A single event has its start date, and
 * custom dates are taken as they come.
 */
function daysOf(event: ClassEventRecord): string[] {
  const { start_date, end_date, recurrance_type, custom_dates, days_of_week } = event;
  if (recurrance_type === EnumRepeatType.NoRepeat) return [start_date];
  if (recurrance_type === EnumRepeatType.Custom) return custom_dates;
  // Both ends count: from the 1st to the 7th the difference is 6, plus 1 makes 7 days. An empty
  // days_of_week keeps them all; otherwise the English day name must be in it.
  const count = dayjs(end_date).diff(start_date, "day") + 1;
  return Array.from({ length: count }, (_, index) => dayjs(start_date).add(index, "day"))
    .filter((day) => !days_of_week.length || days_of_week.includes(day.format("dddd")))
    .map((day) => day.format(DAY));
}

/** The occurrences of a time, which only the calendar asks for. A learner's are in the asked zone. */
export function eventRows(
  school: School,
  account: Account,
  period: Sent<"learner_assignments">,
): AssignmentRow[] {
  if (!period.is_calendar_view) return [];
  const isLearner = account.active_role === EnumRoles.LEARNER;
  const zone = (isLearner && period.time_zone) || "UTC";
  return events(school).flatMap((event): AssignmentRow[] => {
    const room = classesOf(school, account).find(({ class_id }) => class_id === event.class_id);
    // A missing, zero or non-numeric class_id becomes falsy here and means all classes of the
    // account.
    const isAsked = !Number(period.class_id) || Number(period.class_id) === event.class_id;
    const isInvited = !isLearner || !event.learners || event.learners.includes(account.user_id);
    if (!room || !isAsked || !isInvited) return [];
    const { subject, alias, grade, section, total_students } = room;
    // Days written as YYYY-MM-DD sort as text in calendar order, so they are compared without
    // parsing. Both ends of the period are included, and without an end_date it stays open. The
    // start_time is then read as UTC and moved to the zone: 04:30 becomes 09:00 in Asia/Kabul.
    return event.occurrences
      .filter(({ day }) => day >= period.start_date && (!period.end_date || day <= period.end_date))
      .map(({ id, day }) => ({
        id,
        assignment_id: id,
        class_id: event.class_id,
        title: event.title,
        ...{ subject, alias, grade, section },
        total_students: event.learners?.length ?? total_students,
        assignment_type: EnumAssignmentType.EVENT,
        start_date: event.created_on.tz(zone).format(TIME),
        due_date: dayjs.utc(`${day}T${event.start_time}`).tz(zone).format(TIME),
        recurring_event_id: event.id,
        recurring_event_url: event.event_url,
        recurring_event_start_time: event.start_time,
        recurring_event_end_time: event.end_time,
      }));
  });
}

const eventBy = (school: School, id: unknown) =>
  events(school).find((event) => event.id === Number(id));

export const handlers: Handlers = {
  create_schedule({ params, school }) {
    // class_ids and user_ids are taken out because each stored event has class_id and learners
    // instead.
    const { class_ids, user_ids, ...event } = params;
    for (const class_id of class_ids.split(",")) {
      const known = events(school);
      const id = (known.at(-1)?.id ?? 0) + 1;
      // Each event numbers its occurrences from a block of 1000: event 3 starts at 53000, and its
      // second day is 53001.
      const first = FIRST_OCCURRENCE + id * 1000;
      known.push({
        ...event,
        id,
        class_id: Number(class_id),
        learners: user_ids?.split(",").map(Number),
        created_on: dayjs.utc(),
        occurrences: daysOf(params).map((day, index) => ({ id: first + index, day })),
      });
    }
  },

  event_details({ params, school }) {
    const event = eventBy(school, params.recurring_event_id);
    // The assignment_id is the occurrence id that eventRows gave the row, and it must belong to
    // this very event.
    const occurrence = event?.occurrences.find(({ id }) => id === Number(params.assignment_id));
    if (!event || !occurrence) return refuse(-1);
    const { title, description, event_url, start_time, end_time } = event;
    return {
      ...{ title, description, event_url },
      start_date: `${occurrence.day}T00:00:00`,
      recurring_start_time: start_time,
      recurring_end_time: end_time,
    };
  },

  delete_event({ params, school }) {
    const event = eventBy(school, params.recurring_event_id);
    if (!event) return refuse(-1);
    // The occurrences live inside the event, so all its days leave the calendar with it.
    events(school).splice(events(school).indexOf(event), 1);
  },
};
