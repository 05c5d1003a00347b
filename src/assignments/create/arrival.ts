import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import { get } from "svelte/store";
import { lookUp } from "../../core/server/ask";
import { userStore } from "../../core/stores";
import type { NewAssignment } from "../assignment";
import { allDays, type AssignmentRow } from "../assignment-list";

dayjs.extend(utc);

/**
 * What the calendar of all classes has from one day on for some days, for whoever looks whether something
 * has arrived. Rejects when nobody can tell.
 */
export async function calendar(first: string, days = 0): Promise<AssignmentRow[]> {
  // The day is another one in some zones.
  const day = (from: number) => dayjs.utc(first).add(from, "day").format("YYYY-MM-DD");
  const { result } = await lookUp("teacher_assignments", {
    ...allDays(get(userStore)),
    start_date: day(-1),
    end_date: day(days + 1),
    class_id: 0,
    page: 1,
    is_calendar_view: 1,
  });
  return result ?? [];
}

const isSameTime = (one: string | null | undefined, other: string) =>
  dayjs.utc(one).isSame(dayjs.utc(other));

const assignmentsLike = async ({ title, start_date, due_date }: NewAssignment) =>
  (await calendar(due_date)).filter(
    (row) =>
      row.title === title &&
      isSameTime(row.start_date, start_date) &&
      isSameTime(row.due_date, due_date),
  );

/** Whether each class has it. One that begins when it is sent does so at a second of its own. */
export async function findAssignment(made: NewAssignment): Promise<boolean> {
  const classes = (await assignmentsLike(made)).map(({ class_id }) => String(class_id));
  return made.class_ids.split(",").every((id) => classes.includes(id));
}

/** Of those that begin at an hour, several may be alike, each for some learners. */
export const findAlikeAssignments = async (made: NewAssignment) =>
  (await assignmentsLike(made)).map(({ id }) => ({ id }));
