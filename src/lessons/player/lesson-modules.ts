import { EnumContentStatus } from "../../core/enums";
import {
  findDuplicatesWithProperties,
  getAllFirstUniqueByKey,
  getArrayOfObjProperty,
  suffixDuplicates,
} from "../../core/values/lists";
import type { Id, ModuleRecord, NavigationContext } from "../../core/records";
import { isSameId } from "../../core/values/same-id";

/** A lesson's modules: who sees which, in what order, under what name. */

export const isModuleCompleted = ({ content_status }: { content_status?: number }) =>
  content_status === EnumContentStatus.COMPLETED;

export const completed = (row: ModuleRecord): ModuleRecord => ({
  ...row,
  content_status: EnumContentStatus.COMPLETED,
});

export const isTypeOf = ({ content_type }: ModuleRecord, ...types: string[]) =>
  types.includes(content_type.toLowerCase());

const IDENTITY = ["module_unique_identifier", "id", "cms_content_id"] as const;

/** Compares by the first of these that the module has. */
export function isSameModule(row: ModuleRecord, module: Partial<ModuleRecord>): boolean {
  const name = IDENTITY.find((field) => module[field]);
  return name ? isSameId(row[name], module[name]) : row === module;
}

/** The modules that are for learners too; a row that does not say is for everyone. */
export function filterTeacherOnlyModules(rows: ModuleRecord[]): ModuleRecord[] {
  return rows.filter(({ is_teacher_only }) => !Number(is_teacher_only));
}

const PACKAGE = /^(html_)?zip$/i;

/**
 * Names each module by its label, a type and perhaps a number: "Video 2". The type stays a word
 * that the lists translate.
 */
export function annotateContentTypeTitles(rows: ModuleRecord[], labels: string[]): ModuleRecord[] {
  return rows.map((row, index) => {
    const [type, number = ""] = labels[index].split(" ");
    // An assignment's file may have no type: then its title is its name.
    if (!type) return { ...row, name: row.name || row.title, content_type_title: { value: type } };
    const value = PACKAGE.test(type) ? "Interactive" : type;
    return { ...row, content_type_title: { value, number } };
  });
}

/** Without a number: there may be others of its type in the list, or not. */
export function annotateAlone(row: ModuleRecord): ModuleRecord {
  return annotateContentTypeTitles([row], getArrayOfObjProperty([row], "content_type", true))[0];
}

/** Numbers the modules within their types, where a type occurs more than once. */
export function numberModules(rows: ModuleRecord[]): ModuleRecord[] {
  const labels = suffixDuplicates(getArrayOfObjProperty(rows, "content_type", true));
  return annotateContentTypeTitles(rows, labels);
}

/** A lesson's rows as the player lists them: one row a place, whatever languages it has. */
export function arrangeLesson(rows: ModuleRecord[]): ModuleRecord[] {
  return getAllFirstUniqueByKey(rows, "module_order").sort(
    (first, second) => Number(first.module_order) - Number(second.module_order),
  );
}

const LESSON = ["cms_course_id", "lesson_guid", "content_type"] as const;

/**
 * The same content in every language that it has. An assignment may hold modules of several
 * lessons, so the place alone does not tell.
 */
export function languageVariantsOf(module: ModuleRecord, rows: ModuleRecord[]): ModuleRecord[] {
  return findDuplicatesWithProperties(module, "module_order", rows).filter((row) =>
    LESSON.every((field) => row[field] === module[field]),
  );
}

/** Whoever has completed a content in one language has completed it. */
export function shareCompletion(rows: ModuleRecord[]): ModuleRecord[] {
  return rows.map((row) =>
    languageVariantsOf(row, rows).some(isModuleCompleted) ? completed(row) : row,
  );
}

/** A module as the server knows it. */
export type ModulePlace = {
  content_id: Id | undefined;
  lesson_guid: string | undefined;
  cms_course_id: Id | undefined;
  class_id: Id | undefined;
};

export function placeOfModule(
  { cms_content_id, lesson_guid, cms_course_id }: ModuleRecord,
  context: NavigationContext,
): ModulePlace {
  return {
    content_id: cms_content_id,
    lesson_guid: lesson_guid ?? context.lesson_guid,
    cms_course_id: cms_course_id ?? context.course_id,
    class_id: context.class_id,
  };
}

/** One content in one class. */
export const placeKey = ({ content_id, class_id }: Partial<ModulePlace>) =>
  `${content_id} ${class_id}`;

/** Completes what the learner has reported and the server did not know when it gave the rows. */
export function addReports(
  rows: ModuleRecord[],
  reports: (ModulePlace & { content_status: number })[],
  class_id: Id | undefined,
): ModuleRecord[] {
  const done = new Set(reports.filter(isModuleCompleted).map(placeKey));
  return rows.map((row) =>
    done.has(placeKey({ content_id: row.cms_content_id, class_id })) ? completed(row) : row,
  );
}
