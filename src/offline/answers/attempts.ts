import { EnumGamesModuleTypes } from "../../core/content/content-types";
import { EnumContentStatus } from "../../core/enums";
import type { Id, NavigationContext } from "../../core/records";
import { uniqueId } from "../../core/values/unique-id";
import { dbConn } from "../database/connection";
import { updateModuleStatus } from "../download-records";
import { generatePutQuery } from "../database/put-query";
import { applyParams } from "../database/statements";
import { type Person, read } from "./answer";
import { IN_CLASS, lessonProgress, moduleProgress, orNull, orZero } from "./own-progress";
import { addRows, LESSON_ROW, MODULE_ROW } from "./progress";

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

type ModuleResult = {
  content_type: string;
  content_status: number;
  avg_accuracy: number;
  attempts: number;
};

/** Whether all of the modules are completed, and whether all are at least finished. */
function stateOf(modules: ModuleResult[]) {
  const have = (...states: number[]) =>
    modules.every(({ content_status }) => states.includes(content_status));
  return { isAny: modules.length > 0, isDone: have(COMPLETED), isOver: have(COMPLETED, FAILED) };
}

/** What the results of its modules make of a lesson: completed, finished without passing, or not. */
function judgeLesson(modules: ModuleResult[], completion_type: number): number {
  const tests = stateOf(modules.filter((row) => row.content_type === ASSESSMENT));
  const games = stateOf(
    modules.filter((row) => row.content_type !== ASSESSMENT && isTrackable(row.content_type)),
  );
  const judge = (isDone: boolean, isOver: boolean) =>
    isDone ? COMPLETED : isOver ? FAILED : IN_PROGRESS;

  if (stateOf(modules).isDone) return COMPLETED;
  switch (completion_type) {
    case AssessmentOnly:
      return judge(tests.isAny && tests.isDone, tests.isAny && tests.isOver);
    case GameOnly:
      return judge(games.isAny && games.isDone, games.isAny && games.isOver);
    case AssessmentsOrGames:
      // A lesson without games has all of them completed.
      return judge(games.isDone || tests.isDone, games.isOver || tests.isOver);
    case AssessmentsAndGames:
      return judge(games.isDone && tests.isDone, games.isOver && tests.isOver);
    default:
      return IN_PROGRESS;
  }
}

/** Over all attempts at what gives a score; a module that is being worked on has none yet. */
function averageOf(modules: ModuleResult[]): number {
  const scored = modules.filter(
    (row) => isTrackable(row.content_type) && row.content_status !== IN_PROGRESS,
  );
  const attempts = scored.reduce((sum, row) => sum + row.attempts, 0);
  const points = scored.reduce((sum, row) => sum + row.attempts * row.avg_accuracy, 0);
  return attempts ? points / attempts : 0;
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

const COUNT_ATTEMPT = `
  UPDATE users_content
  SET avg_accuracy = (${orZero("avg_accuracy")} * ${orZero("attempts")} + CAST(@accuracy AS REAL))
      / (${orZero("attempts")} + 1),
    completion = 0, attempts = ${orZero("attempts")} + 1, last_accuracy = @accuracy,
    total_questions = ${orZero("total_questions")} + @total,
    correct_questions = ${orZero("correct_questions")} + @correct,
    time_spent_in_seconds = ${orZero("time_spent_in_seconds")} + @seconds,
    content_status = CASE content_status WHEN ${COMPLETED} THEN ${COMPLETED} ELSE @content_status END
  WHERE ${MODULE_ROW};`;

/** What is complete stays so, and keeps the day on which it was completed first. */
const ROLL_UP = `
  UPDATE users_lessons
  SET completion = max(${orZero("completion")}, CAST(@done AS REAL)), avg_accuracy = @average,
    is_trackable_attempted = max(${orZero("is_trackable_attempted")}, CAST(@trackable AS INTEGER)),
    attempted_on = CURRENT_TIMESTAMP,
    completion_type = CASE completion_type WHEN ${COMPLETED} THEN ${COMPLETED} ELSE @state END,
    completed_on = coalesce(${orNull("completed_on")},
      CASE @state WHEN '${COMPLETED}' THEN CURRENT_TIMESTAMP END)
  WHERE ${LESSON_ROW};`;

/**
 * Records a result: one attempt for the synchronisation, and the figures of the module and of its
 * lesson. `content_id` begins with the digit of its kind. Only learners have results.
 */
export async function saveContentAttempt(
  result: Result,
  content_id: string,
  person: Person,
  { class_id, lesson_guid }: NavigationContext,
  type: string,
): Promise<true | undefined> {
  if (person.prole !== 0) return;
  const { user_id, institution_id } = person;
  const course = await courseOf(class_id);
  const content_status = judgeModule(result, type, course);
  const place = { user_id, institution_id, class_id, lesson_guid, content_id };

  const figures = applyParams(addRows("CURRENT_TIMESTAMP") + COUNT_ATTEMPT, {
    ...place,
    cms_course_id: course.cms_course_id,
    content_status,
    completion: 0,
    accuracy: accuracyOf(result),
    total: result.TotalQuestions,
    correct: result.CorrectQuestions,
    seconds: Math.round(result.TimeSpentInSeconds),
  });
  const attempt = attemptOf(result, place, person, content_status);
  await dbConn.write((await generatePutQuery([attempt], "users_content_attempts")) + figures);
  if (content_status === COMPLETED) updateModuleStatus(content_id);

  const modules = await read<ModuleResult>(
    `SELECT content_type, ${orZero("content_status")} AS content_status,
       ${orZero("avg_accuracy")} AS avg_accuracy, ${orZero("attempts")} AS attempts
     FROM content LEFT JOIN ${moduleProgress(IN_CLASS)} AS progress USING (cms_content_id)
     WHERE cms_content_id IN (SELECT cms_content_id FROM lessons_content
       WHERE lesson_guid = @lesson_guid AND is_deleted = 0);`,
    place,
  );
  const [lesson] = await read<{ completion_type: number }>(
    `SELECT completion_type FROM ${lessonProgress(`${IN_CLASS} AND lesson_guid = @lesson_guid`)};`,
    place,
  );
  const state = judgeLesson(modules, course.completion_type);
  const isComplete = state === COMPLETED || lesson?.completion_type === COMPLETED;
  const completed = modules.filter((row) => row.content_status === COMPLETED);
  await dbConn.write(ROLL_UP, {
    ...place,
    done: isComplete ? 100 : (completed.length / modules.length) * 100,
    average: averageOf(modules),
    trackable: Number(isAskedFor(type, course)),
    state,
  });
  return true;
}
