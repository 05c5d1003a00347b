import { EnumRoles } from "../../src/core/enums";
import type { Handlers } from "../operation";
import { perSchool, type School } from "../per-school";
import { classCode, pastClasses } from "../past-classes";
import { type Account, accounts, INSTITUTION_ID, personOf, RELIGIOUS_SCHOOL_ID } from "../people";

const LIBRARY = 503;

/** A class as the school keeps it. */
export type SchoolClass = {
  class_id: number;
  /** Subject, grade, section, and the month and year in which it begins. */
  class_code: string;
  institution_id: number;
  grade: string;
  section: string;
  subject: string;
  alias: string;
  cms_course_id: number;
  start_date: string;
  end_date: string;
  is_active: 0 | 1;
  is_stream_disabled: 0 | 1;
  default_language: number;
  readonly total_students: number;
};

/** A class of grade 7 A in this year, unless its fields say something else. */
export const schoolClass = (
  school: School,
  fields: Partial<SchoolClass> & Pick<SchoolClass, "class_id" | "class_code" | "subject">,
): SchoolClass => ({
  institution_id: INSTITUTION_ID,
  grade: "7",
  section: "A",
  alias: "",
  cms_course_id: 0,
  start_date: "2026-03-21",
  end_date: "2030-12-31",
  is_active: 1,
  is_stream_disabled: 0,
  default_language: 0,
  ...fields,
  get total_students() {
    return learnersOf(school, this.class_id).length;
  },
});

export const classes = perSchool((school) => [
  schoolClass(school, {
    class_id: 501,
    class_code: "Science-7-A-0326",
    subject: "Science",
    cms_course_id: 71,
  }),
  schoolClass(school, {
    class_id: 502,
    class_code: "Mathematics-7-A-0326",
    subject: "Mathematics",
    cms_course_id: 72,
  }),
  schoolClass(school, {
    class_id: LIBRARY,
    class_code: "English-7-A-0326",
    subject: "English",
    alias: "English library",
    cms_course_id: 73,
  }),
]);

/** Subjects that a learner can add, where the edition lets learners choose. */
export const optionalClasses = perSchool((school) => [
  schoolClass(school, {
    class_id: 510,
    class_code: "Pashto-7-A-0326",
    subject: "Pashto",
  }),
  schoolClass(school, {
    class_id: 511,
    class_code: "Geography-7-A-0326",
    subject: "Geography",
    alias: "Maps and mountains",
  }),
]);

const EVENING_CLASSES = [
  ["2025-03-21", "Last year's evenings"],
  ["2026-03-21", "Tuesday evenings"],
  ["2026-06-01", "Thursday evenings"],
  ["2026-09-01", "Saturday mornings"],
];

/** Classes in which nobody of the school learns now: those of other campuses are here, too. */
export const otherClasses = perSchool((school) => [
  ...pastClasses.map((past, index) =>
    schoolClass(school, { class_id: 401 + index, ...past, is_active: 0 }),
  ),
  ...EVENING_CLASSES.map(([start_date, alias], index) =>
    schoolClass(school, {
      class_id: 451 + index,
      institution_id: RELIGIOUS_SCHOOL_ID,
      class_code: classCode("Ambrel", "Generic", "A", start_date),
      subject: "Ambrel",
      grade: "Generic",
      start_date,
      alias,
    }),
  ),
]);

export const everyClass = (school: School) => [
  ...classes(school),
  ...optionalClasses(school),
  ...otherClasses(school),
];

/** The classes in which somebody learns or teaches at present. */
export function classesOf(school: School, account: Account) {
  const { learner_class_codes, teacher_class_codes } = account;
  const codes = [...learner_class_codes, ...teacher_class_codes];
  return everyClass(school).filter((room) => room.is_active && codes.includes(room.class_code));
}

/** Learners and teachers whom nobody has put into a class yet. */
export const isWithoutClasses = ({
  roles,
  learner_class_codes,
  teacher_class_codes,
}: Pick<Account, "roles" | "learner_class_codes" | "teacher_class_codes">) =>
  [EnumRoles.LEARNER, EnumRoles.TEACHER].some((role) => roles.includes(role)) &&
  learner_class_codes.length + teacher_class_codes.length === 0;

/** Everybody who learns in a class; whoever teaches in it is not on its list. */
export function learnersOf(school: School, class_id: unknown): Account[] {
  const room = everyClass(school).find((entry) => entry.class_id === Number(class_id));
  if (!room) return [];
  return accounts(school).filter(
    ({ learner_class_codes, teacher_class_codes, institution_id = INSTITUTION_ID }) =>
      institution_id === room.institution_id &&
      learner_class_codes.includes(room.class_code) &&
      !teacher_class_codes.includes(room.class_code),
  );
}

export const handlers: Handlers = {
  classes({ account, school }) {
    const role = account.active_role === EnumRoles.LEARNER ? 0 : 1;
    return classesOf(school, account).map((row) => ({ ...row, user_id: account.user_id, role }));
  },

  class_users: ({ params, school }) =>
    learnersOf(school, params.class_id).map(({ user_id, full_name }) => ({ user_id, full_name })),

  courses: ({ school }) =>
    classes(school)
      .filter(({ class_id }) => class_id !== LIBRARY)
      .map(({ class_id, cms_course_id, grade, subject, alias }) => ({
        class_id,
        cms_course_id,
        grade,
        subject,
        alias,
        title: `${subject} ${grade}`,
      })),

  subject_available: ({ account, school }) => ({
    result: [...classes(school), ...optionalClasses(school)].filter(
      ({ class_id, class_code }) =>
        class_id !== LIBRARY && !account.learner_class_codes.includes(class_code),
    ),
  }),

  enroll_class({ params, account, school }) {
    const person = personOf(school, account.user_id);
    person.learner_class_codes = [...person.learner_class_codes, params.learner_class_code];
  },

  /** An administrator names whom they take out of the class. */
  unenroll_class({ params, account, school }) {
    const person = personOf(school, params.user_id ?? account.user_id);
    person.learner_class_codes = person.learner_class_codes.filter(
      (code) => code !== params.learner_class_code,
    );
  },
};
