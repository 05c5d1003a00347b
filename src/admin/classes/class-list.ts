import { get } from "svelte/store";
import { CLASS_FILTER } from "../../core/constants";
import type { Course, Id, ManagedClass } from "../../core/records";
import { ask, askForRows, lookUp } from "../../core/server/ask";
import { routerStore, updateUserStore, userStore } from "../../core/stores";
import { everyPage, lengthOf, RecordList, type RecordPage } from "../record-list.svelte";

type Search = {
  institution_id: Id;
  name: string;
  grade: string;
  subject: string;
  section: string;
  /** "1", "0", or nothing for both. */
  is_active: string;
  page: number;
  is_no_lesson_listing: boolean;
};

declare module "../../core/server/api" {
  interface Operations {
    get_class: { sends: Search; gives: RecordPage<ManagedClass> };
    delete_class: { sends: { institution_id: Id; class_id: string }; gives: unknown };
  }
}

/** The class's code is in `className`. */
export type ClassFilter = Record<
  "className" | "section" | "grade" | "subject" | "class_status",
  string
>;
export const EVERY_CLASS: ClassFilter = {
  className: "",
  section: "",
  grade: "",
  subject: "",
  class_status: "",
};

export const classList = (institution_id: Id) =>
  new RecordList<ManagedClass, ClassFilter>({
    load: ({ className, class_status, grade, subject, section }, page) =>
      ask("get_class", {
        institution_id,
        name: className,
        grade,
        subject,
        section,
        is_active: class_status,
        page,
        is_no_lesson_listing: Boolean(get(routerStore).is_no_lesson_listing),
      }),
    filter: EVERY_CLASS,
    filterKey: CLASS_FILTER,
    pageKey: "classPagination",
    institution_id,
    isForAlert: get(routerStore).is_no_lesson_listing,
  });

type Kind = Partial<Pick<Search, "name" | "grade" | "subject" | "section">>;

const look =
  (institution_id: Id, kind: Kind = {}) =>
  (page: number) =>
    lookUp("get_class", {
      ...{ name: "", grade: "", subject: "", section: "", ...kind },
      institution_id,
      is_active: "",
      page,
      is_no_lesson_listing: false,
    });

/** All classes of a kind: for `send`, which looks what became of one of them. */
export const classesLike = (institution_id: Id, kind: Kind) =>
  everyPage(look(institution_id, kind));
export const countClasses = (institution_id: Id) => lengthOf(look(institution_id));

/** The campus whose lessons this window keeps; another one may have stored those of its own. */
let asked: Id | undefined;

export const hasCourses = (institution_id: Id) =>
  asked === institution_id && Boolean(get(userStore).courses);

/** What the form of a class offers as its lessons. */
export async function loadCourses(institution_id: Id): Promise<Course[] | undefined> {
  asked = institution_id;
  updateUserStore({ courses: undefined });
  const fields = { institution_id, subject: "", grade: "" };
  const courses = await askForRows("get_institutes_courses", fields);
  if (courses && asked === institution_id) updateUserStore({ courses });
  return courses;
}
