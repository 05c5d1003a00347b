import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import { get } from "svelte/store";
import type { ClassEventRecord } from "../../classes/events/class-events";
import { callWebAPI } from "../../core/server/api";
import { userStore } from "../../core/stores";
import type { NewAssignment } from "../assignment";
import { allDays, type AssignmentRow } from "../assignment-list";

dayjs.extend(utc);

/**
 * Whether the calendar of each class has something new already: it may have arrived though its reply
 * was lost, and everybody would have it twice if it was sent again. Rejects when no calendar comes.
 */
async function isInCalendar(
  class_ids: string,
  [first, last]: [string, string],
  isSame: (row: AssignmentRow) => boolean,
): Promise<boolean> {
  // The day is another one in some zones.
  const day = (date: string, days: number) => dayjs.utc(date).add(days, "day").format("YYYY-MM-DD");
  const reply = await callWebAPI("teacher_assignments", {
    ...allDays(get(userStore)),
    start_date: day(first, -1),
    end_date: day(last, 1),
    class_id: 0,
    page: 1,
    is_calendar_view: 1,
    isMute: true,
  });
  const known = (reply.data?.result ?? []).filter(isSame).map(({ class_id }) => String(class_id));
  return class_ids.split(",").every((id) => known.includes(id));
}

const isSameTime = (one: string | null | undefined, other: string) =>
  dayjs.utc(one).isSame(dayjs.utc(other));

/** Another one may have its title and its day. Both begin at a second of their own. */
export const findAssignment = ({ class_ids, title, start_date, due_date }: NewAssignment) =>
  isInCalendar(
    class_ids,
    [due_date, due_date],
    (row) =>
      row.title === title &&
      isSameTime(row.start_date, start_date) &&
      isSameTime(row.due_date, due_date),
  );

export const findEvent = ({ class_ids, ...event }: ClassEventRecord) =>
  isInCalendar(
    class_ids,
    [event.custom_dates[0] ?? event.start_date, event.end_date],
    (row) =>
      row.title === event.title &&
      row.recurring_event_url === event.event_url &&
      row.recurring_event_start_time === event.start_time,
  );
