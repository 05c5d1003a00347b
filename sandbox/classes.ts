/*
 * Tells people which classes they have, lets them add or leave subjects, and finds lessons in
 * those classes. The state is two maps inside `classOperations`, `added` and `left`, which live as
 * long as the operations it returned. Enrolling and leaving change these maps, and `classesOf`
 * works out the list from them at each request, so search and recommendations follow a change at
 * once.
 */
import { EnumRoles } from "../src/core/enums";
import type { Account } from "./accounts";
import { classes, lessonRows } from "./courses";
import { type Operations, refuse } from "./operation";

const PAGE_SIZE = 7;
const READER = 10;
const LIBRARY = 503;

/** Subjects that a learner can add, where the edition lets learners choose. */
const optional = [
  { class_code: "PAS7", subject: "Pashto", grade: "7", alias: "" },
  { class_code: "GEO7", subject: "Geography", grade: "7", alias: "Maps and mountains" },
];

/** Who is in which class, and what can be found there. */
export function classOperations(): Operations {
  const added = new Map<number, Set<string>>();
  const left = new Map<number, Set<string>>();

  // Returns the stored set itself, making an empty one at first, so callers can add to it and
  // delete from it directly.
  const codes = (map: typeof added, { user_id }: Account) => {
    if (!map.has(user_id)) map.set(user_id, new Set());
    return map.get(user_id)!;
  };

  function classesOf(account: Account) {
    const own = classes.filter(({ class_id, class_code }) => {
      // True if both sides agree: the reader has just the library, and everybody else all classes
      // except it.
      const isOwn = (class_id === LIBRARY) === (account.user_id === READER);
      return isOwn && !codes(left, account).has(class_code);
    });
    // `own[0]` fills in the fields that an optional subject lacks; with no class of one's own, the
    // spread adds nothing. The course id of 0 overrides the one copied from there.
    const chosen = optional
      .filter(({ class_code }) => codes(added, account).has(class_code))
      .map((subject, index) => ({
        ...own[0],
        ...subject,
        class_id: 510 + index,
        section: "",
        cms_course_id: 0,
      }));
    return [...own, ...chosen];
  }

  return {
    classes({ account }) {
      const role = account!.active_role === EnumRoles.LEARNER ? 0 : 1;
      return classesOf(account!).map((row) => ({ ...row, user_id: account!.user_id, role }));
    },

    subject_available: ({ account }) => ({
      result: [
        ...classes.filter(({ class_code }) => codes(left, account!).has(class_code)),
        ...optional.filter(({ class_code }) => !codes(added, account!).has(class_code)),
      ],
    }),

    enroll_class({ params, account }) {
      const code = params.learner_class_code;
      // `delete` tells whether the code was there. A class left earlier comes back by leaving
      // `left`, and just another code goes into `added`, so no class is listed twice.
      if (!codes(left, account!).delete(code)) codes(added, account!).add(code);
      return {};
    },

    unenroll_class({ params, account }) {
      const code = params.learner_class_code;
      // The reverse of enrolling: an added subject is simply taken out again, and any other code
      // is noted as left.
      if (!codes(added, account!).delete(code)) codes(left, account!).add(code);
      return {};
    },

    courses: () =>
      classes
        .filter(({ class_id }) => class_id !== LIBRARY)
        .map(({ cms_course_id, grade, subject, alias }) => ({
          cms_course_id,
          grade,
          subject,
          alias,
          title: `${subject} ${grade}`,
        })),

    lessons_search({ params, account }) {
      const text = String(params.search_string).toLowerCase();
      const page = Number(params.page);
      // Written as a negation so that NaN, from a missing or non-numeric page, is refused as well
      // as 0.
      if (!(page > 0)) return refuse(-1);
      // A class id that is missing, 0 or not a number searches all the person's classes.
      const found = classesOf(account!)
        .filter(({ class_id }) => !Number(params.class_id) || class_id === Number(params.class_id))
        .flatMap(({ class_id, cms_course_id, subject }) =>
          lessonRows(account, cms_course_id, class_id).map((row) => ({
            ...row,
            class_id,
            subject,
          })),
        )
        .filter(({ lesson_name }) => lesson_name.toLowerCase().includes(text));
      // Pages count from 1. With 15 lessons found, page 2 starts at place 7, and page 3 holds the
      // last one; a page beyond that is empty.
      const start = (page - 1) * PAGE_SIZE;
      return {
        result: found.slice(start, start + PAGE_SIZE),
        total_pages: Math.ceil(found.length / PAGE_SIZE),
      };
    },

    /** The next unfinished lesson of each class. */
    learner_recommendations: ({ account }) => ({
      lessons: classesOf(account!).flatMap(({ class_id, cms_course_id, subject, grade }) => {
        // A class whose lessons are all at 100, or which has none, finds nothing; the empty list
        // below then makes `flatMap` leave it out.
        const next = lessonRows(account, cms_course_id, class_id).find(
          ({ completion }) => completion < 100,
        );
        return next ? { ...next, class_id, course_id: cms_course_id, subject, grade } : [];
      }),
    }),
  };
}
