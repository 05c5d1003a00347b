import { EnumContentStatus } from "../../src/core/enums";
import { lessonsOf, modules } from "../courses";
import { type Handlers, pageOf, refuse } from "../operation";
import { lessonRows } from "../progress";
import { classes, classesOf } from "./classes";
import { averageOf, lessonResults } from "./performance";

const PAGE_SIZE = 7;

export const handlers: Handlers = {
  course_lessons: ({ params, account, school }) =>
    lessonRows(school, account.user_id, params.course_id, params.class_id),

  offline_lessons_content: ({ params }) => ({
    lessons: lessonsOf(params.course_id),
    content: modules
      .filter(({ cms_course_id }) => cms_course_id === Number(params.course_id))
      .map(({ lesson_guid, cms_content_id, module_order, is_teacher_only, content_type }) => ({
        lesson_guid,
        cms_content_id,
        module_order,
        is_teacher_only,
        content_type,
      })),
  }),

  learner_lesson_stats({ params, account, school }) {
    const room = classes(school).find(({ class_id }) => class_id === Number(params.class_id));
    const rows = lessonRows(school, account.user_id, room?.cms_course_id, params.class_id);
    const done = rows.filter((row) => row.completion_type === EnumContentStatus.COMPLETED);
    return {
      report: [
        {
          lessons_avg_accuracy: averageOf(lessonResults(school, account, params.class_id)),
          total_lessons: rows.length,
          lessons_completed: done.length,
          certificate_criteria: 80,
          is_certificate_availed: 1,
        },
      ],
    };
  },

  lessons_search({ params, account, school }) {
    const text = params.search_string.toLowerCase();
    if (!(params.page > 0)) return refuse(-1);
    const found = classesOf(school, account)
      .filter(({ class_id }) => !Number(params.class_id) || class_id === Number(params.class_id))
      .flatMap(({ class_id, cms_course_id, subject }) =>
        lessonRows(school, account.user_id, cms_course_id, class_id).map((row) => ({
          ...row,
          class_id,
          subject,
        })),
      )
      .filter(({ lesson_name }) => lesson_name.toLowerCase().includes(text));
    return pageOf(found, params.page, PAGE_SIZE);
  },

  learner_topic_recommendations: () => ({ lessons: [] }),

  /** The next unfinished lesson of each class. */
  learner_recommendations: ({ account, school }) => ({
    lessons: classesOf(school, account).flatMap(({ class_id, cms_course_id, subject, grade }) => {
      const next = lessonRows(school, account.user_id, cms_course_id, class_id).find(
        ({ completion }) => completion < 100,
      );
      return next ? { ...next, class_id, course_id: cms_course_id, subject, grade } : [];
    }),
  }),
};
