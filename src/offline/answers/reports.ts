import { EnumContentStatus } from "../../core/enums";
import type { ReplyTo } from "../../core/server/api";
import type { LessonRow } from "../../reports/learner-report";
import type { RatedLesson } from "../../reports/loaders";
import type { Parameters } from "../database/statements";
import { all, type Answers, read, readPage } from "./answer";
import { average, IN_CLASS, lessonProgress, orNull } from "./own-progress";

/** What learners and teachers read of the lessons. The device knows nothing of assignments. */

const { COMPLETED, FAILED } = EnumContentStatus;

type RankedLearner = ReplyTo<"class_performance_summary">["data"]["result"][number];
type ClassLesson = ReplyTo<"teacher_class_performance">["data"]["result"][number];

const PAGE_SIZE = 10;

/** Lessons in which something that gives a score was tried; those that are over, passed or not. */
const SCORED = "is_trackable_attempted = 1";
const FINISHED = `progress.completion_type IN (${COMPLETED}, ${FAILED})`;

const LEARNER_CLASSES = `SELECT class_id FROM users_classes
  WHERE user_id = @user_id AND institution_id = @institution_id AND role = 0`;
const LEARNERS = `SELECT user_id FROM users_classes
  WHERE class_id = @class_id AND institution_id = @institution_id AND role = 0`;

const OWN = lessonProgress("user_id = @user_id");
const OWN_IN_CLASS = lessonProgress(IN_CLASS);
const OF_CLASS = lessonProgress(`class_id = @class_id AND user_id IN (${LEARNERS})`);

/** Joins a lesson's row with what the lesson is called, and with the class's course. */
const LESSON = "JOIN courses_lessons USING (lesson_guid, cms_course_id)";
const CLASS = `JOIN classes ON classes.id = progress.class_id
  AND classes.cms_course_id = progress.cms_course_id`;

const IS_LISTED = `EXISTS (SELECT 1 FROM courses_lessons AS lesson
  WHERE lesson.cms_course_id = progress.cms_course_id AND lesson.lesson_guid = progress.lesson_guid)`;

/** What was learnt while the clock was ahead must not wait for that day to be in the reports. */
const moment = (column: string) => `min(datetime(${column}), datetime('now'))`;

const within = (column: string, end = " 23:59:59") =>
  `${moment(column)} BETWEEN @start_date AND @end_date || '${end}'`;

/** What a statement gives, each field with its value; none that pages read can be forgotten. */
const fieldsOf = <Row>(fields: Record<keyof Row, string> & Record<string, string>) =>
  Object.entries(fields)
    .map(([name, value]) => `${value} AS ${name}`)
    .join(", ");

const LESSON_ROW = fieldsOf<LessonRow>({
  id: "progress.id",
  class_id: "class_id",
  course_id: "cms_course_id",
  lesson_guid: "lesson_guid",
  lesson_name: "lesson_name",
  subject: "subject",
  grade: "grade",
  avg_accuracy: "avg_accuracy",
  completion: "completion",
  completion_type: "progress.completion_type",
  is_trackable_attempted: "is_trackable_attempted",
  attempted_on: "attempted_on",
});

/** The five lessons at either end. */
async function ratedLessons(progress: string, parameters: Parameters) {
  const fields = fieldsOf<RatedLesson>({
    lesson_guid: "lesson_guid",
    lesson_name: "lesson_name",
    students: "count(*)",
    avg_accuracy: average("avg_accuracy"),
  });
  const rated = (order: string) =>
    read<RatedLesson>(
      `SELECT ${fields} FROM ${progress} AS progress ${LESSON} WHERE ${FINISHED} AND ${SCORED}
       GROUP BY lesson_guid ORDER BY avg_accuracy ${order} LIMIT 5;`,
      parameters,
    );
  return { strength: await rated("DESC"), weakness: await rated("ASC") };
}

export const reportAnswers: Answers = {
  async performance_teacher(fields, { institution_id }) {
    const parameters = { ...fields, institution_id };
    const [people] = await read<{ active_users: number }>(
      `SELECT total_students AS active_users, 0 AS time_spent_in_seconds
       FROM classes WHERE id = @class_id;`,
      parameters,
    );
    const [lessons] = await read<{ lessons_avg_accuracy: number | null }>(
      `SELECT ${average("avg_accuracy")} AS lessons_avg_accuracy
       FROM ${OF_CLASS} AS progress ${CLASS} WHERE ${SCORED} AND ${within("attempted_on")};`,
      parameters,
    );
    const assignments = { assignment_accuracy: 0, total_assignments: 0 };
    const report: [typeof people, typeof lessons, typeof assignments] = [
      people,
      lessons,
      assignments,
    ];
    return { data: { report, total_turnedIn: [], assignment_status: [] } };
  },

  async performance_lessons_summary({ class_id }, { institution_id }) {
    return { data: await ratedLessons(OF_CLASS, { class_id, institution_id }) };
  },

  async class_performance_summary({ class_id }, { institution_id }) {
    const fields = fieldsOf<RankedLearner>({
      user_id: "user_id",
      username: "username",
      full_name: "full_name",
      profile_image: "profile_image",
      type: "'lesson'",
      avg_accuracy: average("avg_accuracy"),
      items_taken: "count(*)",
    });
    const result = await read<RankedLearner>(
      `SELECT ${fields} FROM ${OF_CLASS} AS progress JOIN users ON users.id = user_id
       WHERE ${SCORED} GROUP BY user_id;`,
      { class_id, institution_id },
    );
    return { data: { result } };
  },

  async teacher_class_performance({ class_id, page }, { institution_id }) {
    const fields = fieldsOf<ClassLesson>({
      lesson_guid: "lesson_guid",
      topic_name: "topic_name",
      lesson_name: "lesson_name",
      avg_accuracy: average("avg_accuracy"),
      completed_by: "100.0 * count(*) / (SELECT total_students FROM classes WHERE id = @class_id)",
    });
    const lessons = `SELECT ${fields} FROM ${OF_CLASS} AS progress ${LESSON}
      WHERE ${FINISHED} AND ${SCORED} GROUP BY lesson_guid`;
    const data = await readPage<ClassLesson>(
      lessons,
      { size: PAGE_SIZE, page, order: `max(${orNull("completed_on")}) DESC` },
      { class_id, institution_id },
    );
    return { data };
  },

  async learner_stats_global(fields, { user_id, institution_id }) {
    const [{ lessons_completed, avg_accuracy }] = await read<Record<string, number>>(
      `SELECT count(CASE WHEN completion_type = ${COMPLETED} AND ${within("completed_on")} THEN 1 END)
           AS lessons_completed,
         coalesce(avg(CASE WHEN ${SCORED} AND ${within("attempted_on")}
             AND ${IS_LISTED}
           THEN ${orNull("avg_accuracy")} END), 0) AS avg_accuracy
       FROM ${OWN} AS progress;`,
      { ...fields, user_id, institution_id },
    );
    const stats = { lessons_completed, time_spent_in_seconds: null };
    return { data: { stats, avg_accuracy, assignments: [], assignments_total: [] } };
  },

  async lessons_report(fields, { user_id, institution_id }) {
    const { page, class_id, is_completed, start_date, end_date } = fields;
    const lessons = `
      SELECT ${LESSON_ROW} FROM ${OWN} AS progress ${LESSON} JOIN courses USING (cms_course_id)
      WHERE ${all(
        `class_id IN (${LEARNER_CLASSES})`,
        Number(is_completed) !== 0 && FINISHED,
        start_date && `${moment("attempted_on")} >= @start_date`,
        end_date && `${moment("attempted_on")} <= @end_date || ' 23:59:59'`,
        Number(class_id) !== 0 && "class_id = @class_id",
      )}`;
    const data = await readPage<LessonRow>(
      lessons,
      { size: PAGE_SIZE, page, order: `${orNull("attempted_on")} DESC` },
      { ...fields, user_id, institution_id },
    );
    return { data };
  },

  async learner_stats_classwise(fields, { user_id, institution_id }) {
    const [lessons] = await read<{
      lessons_completed: number;
      lessons_avg_accuracy: number | null;
    }>(
      `SELECT count(CASE WHEN completion_type = ${COMPLETED} AND ${within("completed_on", " 23:59")}
           THEN 1 END) AS lessons_completed,
         avg(CASE WHEN ${SCORED} AND ${within("attempted_on", " 23:59")}
           THEN ${orNull("avg_accuracy")} END) AS lessons_avg_accuracy
       FROM ${OWN_IN_CLASS} AS progress ${CLASS};`,
      { ...fields, user_id, institution_id },
    );
    const assignments = { assignment_accuracy: null, late_submissions: null, total_assignments: 0 };
    const report: [typeof lessons, typeof assignments] = [lessons, assignments];
    return { data: { report, assignment_status: [] } };
  },

  async learner_stats_summary({ class_id }, { user_id, institution_id }) {
    return { data: await ratedLessons(OWN_IN_CLASS, { class_id, user_id, institution_id }) };
  },

  async learner_lesson_stats({ class_id }, { user_id, institution_id }) {
    const report = await read(
      `SELECT ${average("avg_accuracy")} AS lessons_avg_accuracy, max(total_lessons) AS total_lessons,
         count(CASE progress.completion_type WHEN ${COMPLETED} THEN 1 END) AS lessons_completed
       FROM classes JOIN courses USING (cms_course_id)
         LEFT JOIN ${OWN_IN_CLASS} AS progress
           ON progress.cms_course_id = classes.cms_course_id AND ${SCORED}
       WHERE classes.id = @class_id AND classes.institution_id = @institution_id;`,
      { class_id, user_id, institution_id },
    );
    return { data: { report } };
  },
};
