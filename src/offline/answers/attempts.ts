import { get } from "svelte/store";
import { EnumGamesModuleTypes } from "../../core/content/content-types";
import { EnumContentStatus } from "../../core/enums";
import { host } from "../../core/host/host";
import type { Id, NavigationContext } from "../../core/records";
import { isAnsweredHere } from "../../core/server/offline";
import { uniqueId } from "../../core/values/unique-id";
import { deviceData } from "../device-data";
import { updateModuleStatus } from "../download-records";
import { insertion } from "../database/put-query";
import { applyParams, sanitize } from "../database/statements";
import { type Person, read } from "./answer";
import { IN_CLASS, lessonProgress, moduleProgress, orNull, orZero } from "./own-progress";
import { addRows, LESSON_ROW, MODULE_ROW } from "./progress";
import { storeSurely } from "./store-surely";

/** The result of a test or a game, which counts here as it will at the server. */

const { IN_PROGRESS, COMPLETED, FAILED } = EnumContentStatus;

const ASSESSMENT = "assessment";
const QUESTION_TYPES = [ASSESSMENT, "mcq", "article"];
/** Content whose results are graded. */
const OFFLINE_TRACKABLE_TYPES = [...QUESTION_TYPES, ...EnumGamesModuleTypes];

/** What completes a lesson of a course; always do all of its modules together. */
const EnumLessonCompletionType = {
  AssessmentOnly: 0,
  GameOnly: 1,
  AssessmentsOrGames: 2,
  AssessmentsAndGames: 3,
  AllModules: 4,
};
const { AssessmentOnly, GameOnly, AssessmentsOrGames, AssessmentsAndGames } =
  EnumLessonCompletionType;

/** Of a course that names none. */
const PASS_MARK = 75;

/** As the players of tests and games send it. */
export type Result = {
  TotalQuestions: number;
  CorrectQuestions: number;
  TimeSpentInSeconds: number;
  QuestionsData: unknown;
};

const accuracyOf = ({ CorrectQuestions, TotalQuestions }: Result) =>
  Number(TotalQuestions) ? (CorrectQuestions / TotalQuestions) * 100 : 0;

export type Course = {
  cms_course_id: Id;
  completion_type: number;
  /** In percent. */
  min_completion_percentage: number;
};

export async function courseOf(class_id: Id | undefined): Promise<Course> {
  const [course] = await read<Course>(
    `SELECT cms_course_id, ${orZero("completion_type")} AS completion_type,
       coalesce(${orNull("min_completion_percentage")}, ${PASS_MARK}) AS min_completion_percentage
     FROM classes JOIN courses USING (cms_course_id) WHERE classes.id = @class_id;`,
    { class_id },
  );
  if (!course) throw new Error("The course of the class is not on this device.");
  return course;
}

/**
 * Where a result belongs, and by what it is judged. The latter is looked up while the learner works: a
 * result must be stored at once.
 */
export type ResultContext = NavigationContext & { course?: Course; game_type?: string };

const isTrackable = (type: string) => OFFLINE_TRACKABLE_TYPES.includes(type.toLowerCase());

/** What a result makes of its module: completed or failed. */
export function judgeModule(result: Result, type: string, course: Course): number {
  const isJudged =
    type === ASSESSMENT || (isTrackable(type) && course.completion_type !== AssessmentOnly);
  const isPassed = !isJudged || accuracyOf(result) >= course.min_completion_percentage;
  return isPassed ? COMPLETED : FAILED;
}

/** Whether a result of this type is one that the course asks for. */
function isAskedFor(type: string, { completion_type }: Course): boolean {
  const isQuestions = QUESTION_TYPES.includes(type.toLowerCase());
  switch (completion_type) {
    case AssessmentOnly:
      return isQuestions;
    case GameOnly:
      return isTrackable(type) && !isQuestions;
    case AssessmentsOrGames:
    case AssessmentsAndGames:
      return isTrackable(type);
    default:
      return false;
  }
}

const IS_TEST = `content_type = '${ASSESSMENT}'`;
const IS_TRACKABLE = `lower(content_type) IN (${OFFLINE_TRACKABLE_TYPES.map(sanitize).join(", ")})`;

/**
 * What the results of its modules make of a lesson: how many modules there are, how many are done,
 * and how many are over, since they were done or failed. The average goes over all attempts at what
 * gives a score; a module that is being worked on has none yet.
 */
const MODULES_OF_LESSON = `
  SELECT count(*) AS modules, total(is_done) AS done,
    total(is_test) AS tests, total(is_test AND is_done) AS tests_done,
    total(is_test AND is_over) AS tests_over,
    total(is_game) AS games, total(is_game AND is_done) AS games_done,
    total(is_game AND is_over) AS games_over,
    coalesce(total(scored * avg_accuracy) / nullif(total(scored), 0), 0) AS average
  FROM (SELECT ${IS_TEST} AS is_test, ${IS_TRACKABLE} AND NOT ${IS_TEST} AS is_game,
      content_status IS ${COMPLETED} AS is_done,
      coalesce(content_status, 0) IN (${COMPLETED}, ${FAILED}) AS is_over,
      (${IS_TRACKABLE} AND content_status IS NOT ${IN_PROGRESS}) * ${orZero("attempts")} AS scored,
      ${orZero("avg_accuracy")} AS avg_accuracy
    FROM content LEFT JOIN ${moduleProgress(IN_CLASS)} AS progress USING (cms_content_id)
    WHERE cms_content_id IN (SELECT cms_content_id FROM lessons_content
      WHERE lesson_guid = @lesson_guid AND is_deleted = 0))`;

/** When the tests and games of a lesson complete it, or end it without that. */
function endsLesson(rule: number, state: "done" | "over"): string {
  const tests = `tests_${state} = tests`;
  const games = `games_${state} = games`;
  switch (rule) {
    case AssessmentOnly:
      return `tests > 0 AND ${tests}`;
    case GameOnly:
      return `games > 0 AND ${games}`;
    case AssessmentsOrGames:
      // A lesson without games has all of them completed.
      return `(${tests} OR ${games})`;
    case AssessmentsAndGames:
      return `${tests} AND ${games}`;
    default:
      return "0";
  }
}

type Place = { class_id: Id | undefined; content_id: string };

/** One attempt for the synchronisation; the server gives it its `id`. */
export function attemptOf(
  result: Result,
  { class_id, content_id }: Place,
  { user_id, institution_id }: Person,
  content_status: number,
) {
  return {
    sync_guid: uniqueId(),
    institution_id,
    user_id,
    class_id,
    cms_content_id: content_id,
    attempt_number: 1,
    json_data: JSON.stringify(result.QuestionsData ?? []),
    accuracy: accuracyOf(result),
    total_questions: result.TotalQuestions,
    correct_questions: result.CorrectQuestions,
    time_spent_in_seconds: Math.round(result.TimeSpentInSeconds),
    is_processed: 0,
    is_synced: 0,
    content_status,
    completion: content_status === COMPLETED ? 100 : 0,
  };
}

/** Comes before the attempt itself: a write whose reply got lost runs again, and must not count twice. */
const COUNT_ATTEMPT = `
  UPDATE users_content
  SET avg_accuracy = (${orZero("avg_accuracy")} * ${orZero("attempts")} + CAST(@accuracy AS REAL))
      / (${orZero("attempts")} + 1),
    completion = 0, attempts = ${orZero("attempts")} + 1, last_accuracy = @accuracy,
    total_questions = ${orZero("total_questions")} + @total,
    correct_questions = ${orZero("correct_questions")} + @correct,
    time_spent_in_seconds = ${orZero("time_spent_in_seconds")} + @seconds,
    content_status = CASE content_status WHEN ${COMPLETED} THEN ${COMPLETED} ELSE @content_status END
  WHERE ${MODULE_ROW}
    AND NOT EXISTS (SELECT 1 FROM users_content_attempts WHERE sync_guid = @sync_guid);`;

/** What is complete stays so, and keeps the day on which it was completed first. */
const rollUp = (rule: number) => `
  UPDATE users_lessons
  SET (completion, avg_accuracy, completion_type, completed_on) = (
      SELECT max(${orZero("users_lessons.completion")},
          CASE WHEN ${COMPLETED} IN (state, before) THEN 100 ELSE 100.0 * done / modules END),
        average,
        CASE users_lessons.completion_type WHEN ${COMPLETED} THEN ${COMPLETED} ELSE state END,
        coalesce(${orNull("users_lessons.completed_on")},
          CASE state WHEN ${COMPLETED} THEN CURRENT_TIMESTAMP END)
      FROM (SELECT *, CASE WHEN done = modules OR ${endsLesson(rule, "done")} THEN ${COMPLETED}
            WHEN ${endsLesson(rule, "over")} THEN ${FAILED} ELSE ${IN_PROGRESS} END AS state,
          coalesce((SELECT completion_type
            FROM ${lessonProgress(`${IN_CLASS} AND lesson_guid = @lesson_guid`)}), 0) AS before
        FROM (${MODULES_OF_LESSON}))),
    is_trackable_attempted = max(${orZero("is_trackable_attempted")}, CAST(@trackable AS INTEGER)),
    attempted_on = CURRENT_TIMESTAMP
  WHERE ${LESSON_ROW};`;

/**
 * Resolves when results are stored. A lesson that was opened without a connection may end with one:
 * then they go to the school at once, since the next synchronisation may be days away.
 */
export async function storeResults(script: string): Promise<void> {
  await storeSurely(script);
  if (host.followsConnection && !get(isAnsweredHere)) {
    deviceData.sendWaitingResults().catch(console.error);
  }
}

/**
 * Records a result in one write: one attempt for the synchronisation, and the figures of the module
 * and of its lesson. `content_id` begins with the digit of its kind; `closing` is what else belongs
 * to that write. Only learners have results.
 */
export async function saveContentAttempt(
  result: Result,
  content_id: string,
  person: Person,
  { class_id, lesson_guid, course: known }: ResultContext,
  type: string,
  closing = "",
): Promise<true | undefined> {
  if (person.prole !== 0) return;
  const { user_id, institution_id } = person;
  const course = known ?? (await courseOf(class_id));
  const content_status = judgeModule(result, type, course);
  const place = { user_id, institution_id, class_id, lesson_guid, content_id };
  const attempt = attemptOf(result, place, person, content_status);
  const figures = applyParams(
    addRows("CURRENT_TIMESTAMP") + COUNT_ATTEMPT + rollUp(course.completion_type),
    {
      ...place,
      sync_guid: attempt.sync_guid,
      cms_course_id: course.cms_course_id,
      content_status,
      completion: 0,
      accuracy: attempt.accuracy,
      total: attempt.total_questions,
      correct: attempt.correct_questions,
      seconds: attempt.time_spent_in_seconds,
      trackable: Number(isAskedFor(type, course)),
    },
  );
  await storeResults(figures + insertion("users_content_attempts", attempt) + closing);
  if (content_status === COMPLETED) updateModuleStatus(content_id);
  return true;
}
