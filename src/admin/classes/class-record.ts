import { get } from "svelte/store";
import { LanguageEnum } from "../../core/language-list";
import type { Course, Id, ManagedClass } from "../../core/records";
import { temporaryUserStore } from "../../core/stores";
import { configStore } from "../../core/tenant";
import type { FormRules } from "../../ui/form-rules";

/** A class as its form holds it. */
export type ClassFormValues = {
  grade: string;
  subject: string;
  section: string;
  /** The id of the lessons that the class follows; 0 for none. */
  course: number;
  /** Days are written YYYY-MM-DD. */
  start_date: string;
  end_date: string;
  is_active: boolean;
  is_stream_disabled: boolean;
  institution_id: Id;
  alias: string;
  default_language: number;
  /** The numbers of those that the institution teaches in, joined by commas. */
  languages: string;
};

type Change = Pick<
  ClassFormValues,
  "start_date" | "end_date" | "is_active" | "institution_id" | "alias" | "default_language"
> & { class_id: string; course: string };

declare module "../../core/server/api" {
  interface Operations {
    add_class: { sends: ClassFormValues; gives: unknown };
    update_class: { sends: Change; gives: unknown };
  }
}

const ALL_LANGUAGES = LanguageEnum.map(({ value }) => value).join();

/** What classes of the institution have in common, unless they say something else. */
function languagesOfInstitution() {
  const records = [get(temporaryUserStore), get(configStore).config[0]];
  const [language] = records.flatMap((record) => record?.default_language || []);
  const [languages = ALL_LANGUAGES] = records.flatMap((record) => record?.languages || []);
  return { default_language: Number(language ?? 0), languages };
}

export const newClass = (
  institution_id: Id,
  begin: Pick<ClassFormValues, "grade" | "subject">,
): ClassFormValues => ({
  ...begin,
  section: "",
  course: 0,
  start_date: "",
  end_date: "",
  is_active: true,
  is_stream_disabled: false,
  institution_id,
  alias: "",
  ...languagesOfInstitution(),
});

const dayOf = (time: string | null | undefined) => time?.split("T")[0] ?? "";

/** The form of a stored class, whose numbers may have come as texts. */
export function classForm(institution_id: Id, room: ManagedClass): ClassFormValues {
  const { grade, subject, section } = room;
  const form = newClass(institution_id, { grade: String(grade ?? ""), subject: subject ?? "" });
  return {
    ...form,
    section: section ?? "",
    course: Number(room.course ?? 0),
    start_date: dayOf(room.start_date),
    end_date: dayOf(room.end_date),
    is_active: Number(room.is_active) === 1,
    alias: room.alias ?? "",
    default_language: Number(room.default_language ?? form.default_language),
  };
}

/** What a stored class can be told; its grade, subject and section stay. */
export const classChange = (class_id: Id, form: ClassFormValues): Change => ({
  class_id: String(class_id),
  course: String(form.course),
  start_date: form.start_date,
  end_date: form.end_date,
  is_active: form.is_active,
  institution_id: form.institution_id,
  alias: form.alias,
  default_language: form.default_language,
});

/** Some lessons are for no subject. */
const isSame = (one: string | null | undefined, other: string) =>
  one?.toLowerCase() === other.toLowerCase();

/** The lessons that suit a class, each once. */
export function courseOptions(courses: Course[] = [], grade: string, subject: string) {
  if (!grade || !subject) return [];
  const suitable = courses.filter(
    (course) => isSame(String(course.grade), grade) && isSame(course.subject, subject),
  );
  const titles = new Map(
    suitable.map(({ cms_course_id, title }) => [Number(cms_course_id), title]),
  );
  return [...titles].map(([value, label]) => ({ label, value }));
}

/** Some stored classes lack what can't be changed any more, and must be saved all the same. */
export const changeRules: FormRules<ClassFormValues> = {
  start_date: ({ start_date }) => !start_date && "startDate_required",
  end_date({ start_date, end_date }) {
    if (!end_date) return "endDate_required";
    return start_date > end_date && "end_date_greater_than_start_date";
  },
};

export const classRules: FormRules<ClassFormValues> = {
  grade: ({ grade }) => !grade && "grade_required",
  subject: ({ subject }) => !subject && "subject_required",
  section: ({ section }) => !section && "section_required",
  ...changeRules,
};
