import { EnumContentStatus } from "../../core/enums";
import type { LessonRecord, ModuleRecord } from "../../core/records";
import type { ReplyTo } from "../../core/server/api";
import { dbConn } from "../database/connection";
import { withNulls } from "../database/statements";
import { type Answers, read } from "./answer";
import { IN_CLASS, lessonProgress, moduleProgress } from "./own-progress";

/** Courses, their lessons, and how far the learner is in them. */

const MOST_FOUND = 100;

const COMPLETION = `coalesce(progress.completion_type, 0) AS completion_type,
  coalesce(progress.completion, 0) AS completion`;

export const lessonAnswers: Answers = {
  async course_lessons(fields, { user_id, institution_id }) {
    const data = await read<LessonRecord>(
      `SELECT DISTINCT topic_name, lesson_num, lesson_name, lesson_guid, ${COMPLETION}
       FROM courses_lessons
         LEFT JOIN ${lessonProgress(IN_CLASS)} AS progress USING (lesson_guid)
       WHERE courses_lessons.cms_course_id = @course_id
       ORDER BY lesson_num;`,
      { ...fields, user_id, institution_id },
    );
    return { data };
  },

  async lesson_modules(fields, { user_id, institution_id, prole }) {
    const isLearner = prole === 0;
    const [modules, [lesson = {}]] = await dbConn.query(
      `SELECT content.*, place.cms_course_id, place.lesson_guid, module_order, module_alias,
         is_teacher_only
         ${isLearner ? ", content_status, completion, attempts, time_spent_in_seconds" : ""}
       FROM lessons_content AS place
         JOIN content USING (cms_content_id)
         ${isLearner ? `LEFT JOIN ${moduleProgress(IN_CLASS)} AS progress USING (cms_content_id)` : ""}
       WHERE place.lesson_guid = @lesson_guid AND place.cms_course_id = @course_id
         AND place.is_deleted = 0 AND lower(content_type) <> 'link'
         AND EXISTS (SELECT 1 FROM courses_lessons
           WHERE lesson_guid = @lesson_guid AND cms_course_id = @course_id)
       ORDER BY content.id;
       SELECT completion_type
       FROM ${lessonProgress(`${IN_CLASS} AND lesson_guid = @lesson_guid AND cms_course_id = @course_id`)};`,
      { ...fields, user_id, institution_id },
      true,
    );
    return { data: withNulls(modules) as ModuleRecord[], lesson };
  },

  async lessons_search({ search_string, class_id }, { user_id, institution_id, prole }) {
    const isInClass = Number(class_id) > 0;
    const result = await read<LessonRecord>(
      `SELECT lesson.cms_course_id, topic_name, lesson_num, lesson_name, lesson.lesson_guid,
         subject, class_id, ${COMPLETION}
       FROM (SELECT class_id, classes.cms_course_id
           FROM users_classes AS link JOIN classes ON classes.id = link.class_id
           WHERE link.user_id = @user_id AND link.role = @prole AND is_deleted = 0
             ${isInClass ? "AND link.class_id = @class_id" : ""}) AS taught
         JOIN courses_lessons AS lesson USING (cms_course_id)
         JOIN courses USING (cms_course_id)
         LEFT JOIN ${lessonProgress("user_id = @user_id")} AS progress
           USING (class_id, lesson_guid)
       WHERE instr(lower(lesson_name), lower(@search_string)) > 0
       GROUP BY topic_name, lesson_num, lesson_name, lesson.lesson_guid, subject
       ORDER BY lesson_name LIMIT ${MOST_FOUND};`,
      { search_string, class_id, user_id, institution_id, prole },
    );
    return { data: { result, total_pages: 1 } };
  },

  async offline_lessons_content({ course_id }) {
    const [lessons, content] = await dbConn.query(
      `SELECT DISTINCT topic_name, lesson_num, lesson_name, lesson_guid FROM courses_lessons
       WHERE cms_course_id = @course_id ORDER BY lesson_num;
       SELECT lesson_guid, cms_content_id, module_order, is_teacher_only, content_type
       FROM lessons_content JOIN content USING (cms_content_id)
       WHERE cms_course_id = @course_id;`,
      { course_id },
      true,
    );
    return { data: { lessons, content } as ReplyTo<"offline_lessons_content">["data"] };
  },

  async learner_recommendations(_, { user_id, institution_id }) {
    const lessons = await read<LessonRecord>(
      `SELECT class_id, lesson.cms_course_id AS course_id, courses.image, courses.subject,
         courses.grade, min(lesson_num) AS lesson_num, lesson_name, topic_name,
         lesson.lesson_guid, coalesce(progress.completion, 0) AS completion
       FROM users_classes AS link
         JOIN classes ON classes.id = link.class_id
         JOIN courses USING (cms_course_id)
         JOIN courses_lessons AS lesson USING (cms_course_id)
         LEFT JOIN ${lessonProgress("user_id = @user_id")} AS progress
           USING (class_id, lesson_guid)
       WHERE link.user_id = @user_id AND link.institution_id = @institution_id AND link.role = 0
         AND classes.cms_course_id <> 0 AND is_active = 1 AND date(end_date) >= CURRENT_DATE
         AND coalesce(progress.completion_type, 0) <> ${EnumContentStatus.COMPLETED}
         AND EXISTS (SELECT 1 FROM lessons_content JOIN content USING (cms_content_id)
           WHERE lessons_content.lesson_guid = lesson.lesson_guid
             AND lessons_content.cms_course_id = lesson.cms_course_id)
       GROUP BY link.id ORDER BY link.id;`,
      { user_id, institution_id },
    );
    return { data: { lessons } };
  },
};
