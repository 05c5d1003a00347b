import { get } from "svelte/store";
import { EnumRoles } from "../core/enums";
import { goToLesson } from "../core/lesson-navigation";
import type { Id, NavigationContext } from "../core/records";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { routerStore, updateRouterStore, userStore } from "../core/stores";
import type { AttemptRow } from "./questions";

/** Where the rows of reports lead; each page comes back to the report. */

const role = () => get(userStore).active_role;

type LessonRow = Pick<NavigationContext, "lesson_guid" | "course_id" | "class_id"> & {
  lesson_name: string;
  completion?: number | string | null;
};

/** Learners play the lesson, others read its report. */
export function openLesson(row: LessonRow): void {
  const context = {
    ...get(routerStore),
    lesson_guid: row.lesson_guid,
    course_id: row.course_id,
    class_id: row.class_id,
    title: row.lesson_name,
    topic_name: row.lesson_name,
    completion: Number(row.completion ?? 0),
    back_url: location.pathname,
  };
  const isLearner = role() === EnumRoles.LEARNER;
  const page = isLearner ? Enum_Routs.LEARNER_LESSON_PLAYER : Enum_Routs.TEACHER_LESSON_REPORT;
  goToLesson(context, page.link);
}

export function openAssignment(
  assignment_id: Id,
  assignment_data: NavigationContext["assignment_data"] = {},
): void {
  const back_url = location.pathname;
  // Whose attempts were looked at last has nothing to do with this one.
  updateRouterStore({ assignment_id, assignment_data, back_url, user_id: undefined });
  navigate(`/${role()}${Enum_Routs.ASSIGNMENT_DETAIL.link}`);
}

/** An attempt's questions; `wayBack` is what this page needs to know when one returns. */
export function openAttempt(selected_attempt: AttemptRow, wayBack: NavigationContext): void {
  updateRouterStore({
    is_assignment_report: false,
    ...wayBack,
    selected_attempt,
    attempt_back_url: location.pathname,
    show_user_attempt_report: true,
  });
  const isTeacher = role() === EnumRoles.TEACHER;
  const page = isTeacher
    ? Enum_Routs.TEACHER_ATTEMPT_QUESTIONS
    : Enum_Routs.PRINCIPAL_ATTEMPT_QUESTIONS;
  navigate(page.link);
}
