import { EnumRoles } from "../../src/core/enums";
import { type Handlers, perPerson, perSchool, type School } from "../operation";
import { type Account, accounts, classmates } from "../people";

const LEARNER = 1;
const READER = 10;
const LIBRARY = 503;

const YEAR = { start_date: "2026-03-21", end_date: "2030-12-31" };

export const classes = perSchool(() => [
  {
    class_id: 501,
    class_code: "SCI7A",
    grade: "7",
    section: "A",
    subject: "Science",
    alias: "",
    cms_course_id: 71,
    total_students: 24,
    is_stream_disabled: 0,
    ...YEAR,
  },
  {
    class_id: 502,
    class_code: "MAT7A",
    grade: "7",
    section: "A",
    subject: "Mathematics",
    alias: "",
    cms_course_id: 72,
    total_students: 26,
    is_stream_disabled: 0,
    ...YEAR,
  },
  {
    class_id: LIBRARY,
    class_code: "ENG7A",
    grade: "7",
    section: "A",
    subject: "English",
    alias: "English library",
    cms_course_id: 73,
    total_students: 1,
    is_stream_disabled: 0,
    ...YEAR,
  },
]);

/** Subjects that a learner can add, where the edition lets learners choose. */
const optional = [
  { class_code: "PAS7", subject: "Pashto", grade: "7", alias: "" },
  { class_code: "GEO7", subject: "Geography", grade: "7", alias: "Maps and mountains" },
];

/** The codes of the optional classes that somebody has added, and of the own ones left. */
const choices = perPerson(() => ({ added: new Set<string>(), left: new Set<string>() }));

export function classesOf(school: School, account: Account) {
  const { added, left } = choices(school, account);
  const own = classes(school).filter(({ class_id, class_code }) => {
    const isOwn = (class_id === LIBRARY) === (account.user_id === READER);
    return isOwn && !left.has(class_code);
  });
  const chosen = optional
    .filter(({ class_code }) => added.has(class_code))
    .map((subject, index) => ({
      ...own[0],
      ...subject,
      class_id: 510 + index,
      section: "",
      cms_course_id: 0,
    }));
  return [...own, ...chosen];
}

/** Everybody who learns in a class. */
export function learnersOf(school: School, class_id: unknown): Account[] {
  const room = classes(school).find((entry) => entry.class_id === Number(class_id));
  const known = room?.class_id === LIBRARY ? READER : LEARNER;
  const people = [accounts(school).find(({ user_id }) => user_id === known)!, ...classmates];
  return people.slice(0, room?.total_students ?? 0);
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

  subject_available({ account, school }) {
    const { added, left } = choices(school, account);
    return {
      result: [
        ...classes(school).filter(({ class_code }) => left.has(class_code)),
        ...optional.filter(({ class_code }) => !added.has(class_code)),
      ],
    };
  },

  enroll_class({ params, account, school }) {
    const { added, left } = choices(school, account);
    if (!left.delete(params.learner_class_code)) added.add(params.learner_class_code);
  },

  unenroll_class({ params, account, school }) {
    const { added, left } = choices(school, account);
    if (!added.delete(params.learner_class_code)) left.add(params.learner_class_code);
  },
};
