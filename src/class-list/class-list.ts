import { get } from "svelte/store";
import { EnumRoles } from "../core/enums";
import { isObjEmpty } from "../core/values/lists";
import type { ClassRecord, Id, NavigationContext } from "../core/records";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { ask, askForRows, lookUpRows } from "../core/server/ask";
import { send } from "../core/server/send.svelte";
import { learnerGrade } from "../core/session/learner-grade";
import {
  commonStore,
  routerStore,
  subjectsStore,
  updateRouterStore,
  userStore,
} from "../core/stores";
import { isSameId } from "../core/values/same-id";
import { classNameFormate } from "../core/values/text";
import { classOptions } from "./class-options";

/** The classes of the signed-in person, and the subjects that a learner may add. */

declare module "../core/server/api" {
  interface Operations {
    classes: { sends: object; gives: ClassRecord[] };
    subject_available: {
      sends: { grade: string | number };
      gives: { result?: AvailableSubject[] };
    };
    enroll_class: { sends: { learner_class_code: string }; gives: unknown };
    /** Of the signed-in learner, or of the one whom an administrator names. */
    unenroll_class: {
      sends: { learner_class_code: string; grade?: string | number; user_id?: Id };
      gives: unknown;
    };
  }
}

export type ClassList = { is_loading?: boolean; cards: ClassRecord[] };

export type AvailableSubject = {
  class_code: string;
  subject: string;
  grade: string | number;
  alias?: string;
};

export const loadClasses = () => askForRows("classes");

export async function loadAvailableSubjects(
  grade: string | number,
): Promise<AvailableSubject[] | undefined> {
  const data = await ask("subject_available", { grade });
  return data && (data.result ?? []);
}

const isEnrolled = async (code: string) =>
  (await lookUpRows("classes", {})).some(({ class_code }) => class_code === code);

export async function enroll(learner_class_code: string): Promise<boolean> {
  const find = () => isEnrolled(learner_class_code);
  const manner = { done: "subject_successfully_enrolled", find } as const;
  return Boolean(await send("enroll_class", { learner_class_code }, manner));
}

export async function unenroll(learner_class_code: string): Promise<boolean> {
  const grade = learnerGrade(get(userStore));
  const find = async () => !(await isEnrolled(learner_class_code));
  const manner = { done: "subject_successfully_unenrolled", find } as const;
  const fields = { learner_class_code, ...(grade && { grade }) };
  return Boolean(await send("unenroll_class", fields, manner));
}

/** Every selector of classes offers this list, which is made once in a session. */
export function rememberClassOptions(classes: ClassRecord[]): void {
  if (!isObjEmpty(get(subjectsStore) ?? {})) return;
  subjectsStore.set({ assignments: classOptions(classes) });
}

/** The classes as they are now, which every selector of classes offers from then on. */
export async function loadSharedClasses(): Promise<ClassRecord[] | undefined> {
  const classes = await loadClasses();
  if (classes) subjectsStore.set({ assignments: classOptions(classes) });
  return classes;
}

/** A class as far as a list knows it. */
type KnownClass = Partial<Omit<ClassRecord, "class_id">> & { class_id?: Id };

/** Learners have a subject once, so its name is enough for them. */
export function classTitle(entry: KnownClass, role: string | undefined): string {
  return role === EnumRoles.TEACHER ? classNameFormate(entry) : entry.alias || entry.subject || "";
}

/** The tabs of a class's home; who leads there may choose one as its `selectedTab`. */
export const DISCUSSION = 0;
export const LESSONS = 1;
export const ASSIGNMENTS = 2;
export const PERFORMANCE = 3;
export const LEARNERS = 4;

/** What the home of a class and every page after it are told of the class. */
export function classContext(entry: KnownClass): NavigationContext {
  const role = get(userStore).active_role;
  return {
    grade: entry.grade,
    class_id: entry.class_id,
    course_id: entry.cms_course_id,
    alias: entry.alias ?? "",
    class_title: classTitle(entry, role),
    back_url_classes: `/${role}${Enum_Routs.CLASSES.link}`,
    subject: entry.subject,
  };
}

/** Completes the open class where only its id was known. */
export async function nameClass(class_id: Id): Promise<void> {
  const classes = (await loadClasses()) ?? [];
  const found = classes.find((entry) => isSameId(entry.class_id, class_id));
  if (!found || !isSameId(get(routerStore).class_id, class_id)) return;
  rememberClassOptions(classes);
  updateRouterStore(classContext(found));
}

export function openClass(
  entry: ClassRecord,
  place: { activeClassIndex: number; classesLength: number },
  how?: { replace: boolean },
): void {
  updateRouterStore({ ...classContext(entry), ...place });
  // Its feed opens on all posts, whatever was looked for before.
  commonStore.set({ class_grade: entry.grade, class_subject: entry.subject });
  navigate(`/${get(userStore).active_role}${Enum_Routs.CLASS_DASHBOARD.link}`, how);
}
