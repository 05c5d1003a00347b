import { get } from "svelte/store";
import { getLang, type TextKey } from "./language";
import type { LessonRecord, NavigationContext } from "./records";
import { navigate } from "./router";
import { Enum_Routs } from "./routes";
import { commonStore, routerStore, updateRouterStore, userStore } from "./stores";

/** The ways into the lesson player and back to the pages around it. */

/**
 * The one way to a lesson, in the player or in a report. `context` is all that the pages from there
 * on know; an assignment that was open before would be shown in the lesson's place.
 */
export function goToLesson(context: NavigationContext, address: string): void {
  routerStore.set({ ...context, is_assignment: false, items: [] });
  navigate(address);
}

/** Makes another lesson the open one; what the row does not say stays as it is. */
export function setLessonRouteInfo(lesson: LessonRecord): void {
  const { title, lesson_name, topic_name, lesson_guid, lesson_num, completion } = lesson;
  const known = get(routerStore);
  updateRouterStore({
    title: title || lesson_name,
    topic_name,
    lesson_guid,
    lesson_num,
    completion,
    grade: lesson.grade ?? known.grade,
    course_id: lesson.course_id || lesson.cms_course_id || known.course_id,
    // A search finds lessons of several classes.
    class_id: lesson.class_id || known.class_id,
  });
}

/** Opens the lesson, or without one goes to the address. */
export function setLessonRouteOrGoto(lesson: LessonRecord | undefined, address: string): void {
  if (lesson) setLessonRouteInfo(lesson);
  else navigate(address);
}

/** Two of the pages that lead to the player look different when one returns from it. */
export function setComingFromLessonPlayer(address: string | undefined): void {
  if (address === Enum_Routs.LEARNER_PERFORMANCE.link) {
    updateRouterStore({ comingFrom: Enum_Routs.LEARNER_LESSON_PLAYER.link });
  } else if (address === Enum_Routs.TEACHER_CLASS_DASHBOARD.link) {
    updateRouterStore({ comingFrom: Enum_Routs.TEACHER_LESSON_PLAYER.link });
  }
}

/** Goes back; with the flag, also forgets what belonged to the page that is left. */
export function navigateWithBackUrl(isContextLeft: boolean, address: string): void {
  navigate(address);
  if (!isContextLeft) return;

  if (address === Enum_Routs.TEACHER_LESSON_PLAYER.link) {
    updateRouterStore({ back_url: Enum_Routs.TEACHER_CLASS_DASHBOARD.link });
    return;
  }
  const { previous_url, assign_modules } = get(routerStore);
  if (address === Enum_Routs.TEACHER_ASSIGNMENT_DETAILS.link) {
    updateRouterStore({ back_url: previous_url });
    return;
  }
  if (address === Enum_Routs.TEACHER_ASSIGNMENT.link) commonStore.set({});
  if (assign_modules?.length) updateRouterStore({ assign_modules: [] });
}

const DASHBOARD = {
  "/dashboard": "back_to_dashboard",
  "/performance": "back_to_performance",
} as const;

const LESSON_LABELS: Record<string, TextKey> = {
  ...DASHBOARD,
  "/search": "back_to_search",
  "/class/dashboard": "back_to_lessons",
  "/students": "back_to_students",
  "/teachers": "back_to_teachers",
  "/tollan/tests/results": "back_to_result",
};

const ASSIGNMENT_LABELS: Record<string, TextKey> = {
  ...DASHBOARD,
  "/assignments": "back_to_assignments",
  "/assignments/report": "back_to_assignments_report",
};

const FORM_LABELS: Record<string, TextKey> = {
  "/dashboard": "back_to_dashboard",
  "/assignments": "back_to_assignments",
  "/lesson/player": "back_to_learning_objects",
  "/assignments/detail": "back_to_assignment",
  "/class/dashboard": "back_to_classes",
};

/** The same word in every language stands for all other pages. */
const label = (labels: Record<string, TextKey>) => (address: string | undefined) => {
  const tree = `/${get(userStore).active_role}`;
  const tail = address?.startsWith(tree) ? address.slice(tree.length) : "";
  return getLang(Object.hasOwn(labels, tail) ? labels[tail] : "back");
};

/** What a way back to an address is called on lesson pages. */
export const getLessonBackLabel = label(LESSON_LABELS);

/** The same on assignment pages. */
export const getAssignmentBackLabel = label(ASSIGNMENT_LABELS);

/** The same where a teacher writes an assignment or plans an online class. */
export const getFormBackLabel = label(FORM_LABELS);
