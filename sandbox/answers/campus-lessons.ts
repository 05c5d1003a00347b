import type { Handlers } from "../operation";

/** Grades in no order, and one subject with two courses. */
const courses = [
  { grade: "9", subject: "Science", cms_course_id: 71 },
  { grade: "9", subject: "Mathematics", cms_course_id: 72 },
  { grade: "10", subject: "Science", cms_course_id: 81 },
  { grade: "10", subject: "Science", cms_course_id: 82 },
  { grade: "KG", subject: "English", cms_course_id: 73 },
];

export const handlers: Handlers = { campus_lessons: () => courses };
