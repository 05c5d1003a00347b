import type { Handlers } from "../operation";
import { classes } from "./classes";

/** What its classes are taught: a device keeps the content of no other course. */
export const handlers: Handlers = {
  campus_lessons: ({ school }) => [
    ...new Map(
      classes(school)
        .filter(({ cms_course_id }) => cms_course_id)
        .map(({ grade, subject, cms_course_id }) => [
          cms_course_id,
          { grade, subject, cms_course_id },
        ]),
    ).values(),
  ],
};
