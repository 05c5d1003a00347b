import { calendar } from "../../assignments/create/arrival";
import type { Id } from "../../core/records";
import { isSameId } from "../../core/values/same-id";
import type { ClassEventRecord } from "./class-events";

/** Whether the calendar of all classes has an online class, for whoever has had no answer. */

/** A class that meets again and again does so within a week. */
export async function findAlikeEvents({ title, event_url, ...event }: ClassEventRecord) {
  const rows = await calendar([...event.custom_dates].sort()[0] ?? event.start_date, 7);
  return rows
    .filter((row) => row.title === title && row.recurring_event_url === event_url)
    .map(({ recurring_event_id }) => ({ recurring_event_id }));
}

/** `day` is that of an occurrence. */
export const isEventGone = async (recurring_event_id: Id, day: string): Promise<boolean> =>
  !(await calendar(day)).some((row) => isSameId(row.recurring_event_id, recurring_event_id));
