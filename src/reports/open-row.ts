import { get } from "svelte/store";
import { EnumRoles } from "../core/enums";
import type { Id, NavigationContext } from "../core/records";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { updateRouterStore, userStore } from "../core/stores";

/** Where the rows of reports lead; each page comes back to the report. */

const role = () => get(userStore)?.active_role;

type LessonRow = Pick<NavigationContext, "lesson_guid" | "course_id" | "class_id"> & {
  lesson_name: string;
  completion?: number | string | null;
};

/** Learners play the lesson, others read its report. */
export function openLesson({ lesson_name, completion, ...place }: LessonRow): void {
  updateRouterStore({
    ...place,
    title: lesson_name,
    topic_name: lesson_name,
    completion: Number(completion ?? 0),
    back_url: location.pathname,
    // An assignment may have been open before.
    is_assignment: false,
    items: [],
  });
  const isLearner = role() === EnumRoles.LEARNER;
  navigate((isLearner ? Enum_Routs.LEARNER_LESSON_PLAYER : Enum_Routs.TEACHER_LESSON_REPORT).link);
}

export function openAssignment(assignment_id: Id, assignment_data: object = {}): void {
  updateRouterStore({ assignment_id, assignment_data, back_url: location.pathname });
  navigate(`/${role()}${Enum_Routs.ASSIGNMENT_DETAIL.link}`);
}
