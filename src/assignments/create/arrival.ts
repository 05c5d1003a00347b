import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import { get } from "svelte/store";
import { callWebAPI, dataOf } from "../../core/server/api";
import { userStore } from "../../core/stores";
import type { NewAssignment } from "../assignment";
import { allDays } from "../assignment-list";

dayjs.extend(utc);

/**
 * Whether the classes have a new assignment already: it may have arrived though its reply was lost,
 * and everybody would have it twice if it was sent again.
 */
export async function hasArrived(made: NewAssignment): Promise<boolean> {
  const due = dayjs.utc(made.due_date);
  const dayFrom = (days: number) => due.add(days, "day").format("YYYY-MM-DD");
  const data = await dataOf(
    callWebAPI("teacher_assignments", {
      ...allDays(get(userStore)),
      // The day is another one in some zones.
      start_date: dayFrom(-1),
      end_date: dayFrom(1),
      class_id: 0,
      page: 1,
      is_calendar_view: 1,
      isMute: true,
    }),
  );
  // Another one may have its title and its day. Both begin at a second of their own.
  const same = (data?.result ?? []).filter(
    ({ title, start_date, due_date }) =>
      title === made.title &&
      dayjs.utc(start_date).isSame(dayjs.utc(made.start_date)) &&
      dayjs.utc(due_date).isSame(due),
  );
  return made.class_ids
    .split(",")
    .every((id) => same.some(({ class_id }) => String(class_id) === id));
}
