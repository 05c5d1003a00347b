/*
 * Builds the reports on a lesson: by class, by module, by learner and down to the answers of one
 * test. Results come from progress or lessonResults, while single answers are not stored:
 * attemptsOf derives them from the accuracy, so the same record gives the same answers each time.
 * In the class reports a name search narrows only the rows shown, and the totals still cover the
 * class. Question ids are computed from the content id, which lets cms_assessment_questions
 * rebuild a question from its id alone.
 */
import LZString from "lz-string";
import type { Figure } from "../../src/core/values/numbers";
import type { Answer, AttemptRow, Question } from "../../src/reports/questions";
import { CONTENT, modules, required } from "../courses";
import { type Handlers, has } from "../operation";
import type { School } from "../per-school";
import type { Account } from "../people";
import { type ModuleProgress, progress, SCORED } from "../progress";
import { learnersOf } from "./classes";
import { isCompleted, lessonResults, mean } from "./performance";

/** What teachers read of a lesson, down to the answers of a test. */

/** The first option is the right one. */
const QUESTIONS: [question: string, ...options: string[]][] = [
  [
    "<p>Which part of the plant is <b>this</b>?</p>" +
      `<img src="${CONTENT}leaf.svg" alt="" width="120">`,
    "A leaf",
    "A root",
    "A stem",
    "A seed",
  ],
  [
    "<p>A box is 3 m long, 2 m wide and 2 m high. What is its volume?</p>",
    "\\(12\\,m^3\\)",
    "\\(7\\,m^3\\)",
    "\\(12\\,m^2\\)",
    "\\(24\\,m\\)",
  ],
  [
    "<p>Which of these can you <i>measure</i>?</p>",
    "How warm the water is",
    "How beautiful it is",
    "Whose it is",
    "What it is called",
  ],
  [
    "<p>What is \\(\\frac{1}{2} + \\frac{1}{4}\\)?</p>",
    "\\(\\frac{3}{4}\\)",
    "\\(\\frac{2}{6}\\)",
    "\\(\\frac{1}{6}\\)",
    "\\(\\frac{1}{8}\\)",
  ],
  [
    "<p>What do you do first when you want to find something out?</p>",
    "Ask a question",
    "Write the answer",
    "Draw a chart",
    "Go home",
  ],
];

/**
 * Leaves ten ids to each content: content 37 has the questions 370 to 374. QUESTIONS must not grow
 * beyond ten, or the ids would run into those of the next content.
 */
const ANSWER_ID = 10;

/** A question's number stands at the end of its id. */
function questionOf(question_id: number): Question {
  // 372 % 10 is 2, which picks the third question. Each entry needs four options after its text.
  const [question, option1, option2, option3, option4] = QUESTIONS[question_id % ANSWER_ID];
  return { question_id, question, option1, option2, option3, option4 };
}

/** All that an assessment asks. */
export const questionsOf = (content_id: number) =>
  QUESTIONS.map((_, index) => questionOf(content_id * ANSWER_ID + index));

/** As many right answers as the score says; the last question of a poor test was skipped. */
function answersFor(content_id: number, right: number): Answer[] {
  // Options count from 1. With 3 right, the first three answer 1, the fourth answers 2 + 3 % 3 =
  // 2, and the last is left empty. Wrong answers fall on options 2 to 4, never on the right one.
  return QUESTIONS.map((_, index) => {
    const IsCorrect = index < right;
    const wrong = index === QUESTIONS.length - 1 ? "" : 2 + (index % 3);
    return {
      QuestionId: content_id * ANSWER_ID + index,
      IsCorrect,
      UserResponse: IsCorrect ? 1 : wrong,
    };
  });
}

/**
 * One search text covers both the name and the email.
 */
const found = ({ full_name, email }: Account, name: string) => has(`${full_name} ${email}`, name);

/** Names go up, figures and days go down. */
function sorted<Row extends object>(rows: Row[], sort_by: string): Row[] {
  // A missing or null value becomes an empty text, which comes first among names and last among
  // figures.
  const of = (row: Row) => row[sort_by as keyof Row] ?? "";
  const isName = /name|title/.test(sort_by);
  // This sorts the given array in place, so callers hand over a fresh one.
  return rows.sort((first, second) => {
    // The numeric option puts 9 before 10, which plain text order would not.
    const order = String(of(first)).localeCompare(String(of(second)), "en", { numeric: true });
    return isName ? order : -order;
  });
}

/**
 * Null and undefined are dropped, so somebody without a score does not count as 0.
 */
const scores = (rows: { avg_accuracy?: Figure }[]) =>
  rows.map(({ avg_accuracy }) => avg_accuracy).filter((score) => typeof score === "number");
/**
 * Math.max of nothing is -Infinity, hence the null for an empty list.
 */
const best = (values: number[]) => (values.length ? Math.max(...values) : null);

const moduleProgress = (school: School, { user_id }: Account, class_id: unknown, id: unknown) =>
  progress(school).of(user_id, class_id, id);

/** The last attempt of a learner at a content that asks questions. */
export const attemptsAt = (
  school: School,
  user_id: number,
  class_id: unknown,
  cms_content_id: number,
) => attemptsOf(user_id, cms_content_id, progress(school).of(user_id, class_id, cms_content_id));

/**
 * Takes the record itself instead of looking it up, so a caller can pass one from elsewhere;
 * attemptsAt is the way in for what progress holds.
 */
export function attemptsOf(
  user_id: number,
  cms_content_id: number,
  known: Omit<ModuleProgress, "content_status" | "completion">,
): AttemptRow[] {
  const module = modules.find((entry) => entry.cms_content_id === cms_content_id);
  const asks = module && SCORED.includes(module.content_type);
  // No row without an attempt, without an accuracy, or for a content type that is not scored. An
  // accuracy of 0 still counts as a result.
  if (!known.attempts || known.accuracy === undefined || !asks) return [];
  const total_questions = QUESTIONS.length;
  // An accuracy of 72 gives 3.6 of 5 questions, rounded to 4 right ones. The answers in json_data
  // use the same count, so both agree.
  const correct_questions = Math.round((known.accuracy / 100) * total_questions);
  // At most one row comes back, and attempt_number says how many tries there were. Its id joins
  // the two ids as text: learner 12 and content 37 give 1237.
  return [
    {
      id: Number(`${user_id}${cms_content_id}`),
      attempt_number: known.attempts,
      content_type: module.content_type,
      accuracy: known.accuracy,
      correct_questions,
      total_questions,
      time_spent_in_seconds: known.time_spent_in_seconds,
      attempted_on: known.attempted_on,
      json_data: JSON.stringify(answersFor(cms_content_id, correct_questions)),
    },
  ];
}

/** What somebody has reached in games and in assessments. */
export function scoreSummary(attempts: AttemptRow[]) {
  // Games and mcq share one average, and assessments have their own. Attempts of other types enter
  // neither.
  const average = (...types: string[]) => {
    const tried = attempts.filter(({ content_type = "" }) => types.includes(content_type));
    return mean(tried.map(({ accuracy }) => Number(accuracy)));
  };
  return {
    game_avg_accuracy: average("game", "mcq"),
    assessment_avg_accuracy: average("assessment"),
  };
}

export const handlers: Handlers = {
  class_lesson_summary({ params, school }) {
    const { class_id, lesson_guid, sort_by, student_name } = params;
    const learners = learnersOf(school, class_id);
    // Learners without a result for this lesson drop out here but still count in total_students.
    const done = learners.flatMap((learner) => {
      const result = lessonResults(school, learner, class_id).find(
        (lesson) => lesson.lesson_guid === lesson_guid,
      );
      return result ? { learner, result } : [];
    });
    // Rows and done must keep the same order and length, because the search below finds a row's
    // learner by its index.
    const rows = done.map(({ learner, result }) => ({
      user_id: learner.user_id,
      username: learner.email,
      full_name: learner.full_name,
      avg_accuracy: result.avg_accuracy,
      attempted_on: result.attempted_on,
    }));
    return {
      result: sorted(
        rows.filter((_, index) => found(done[index].learner, student_name)),
        sort_by,
      ),
      completed_by: done.filter(({ result }) => isCompleted(result)).length,
      total_students: learners.length,
      avg_accuracy: mean(scores(rows)),
      highest_avg_accuracy: best(scores(rows)),
    };
  },

  lesson_module_summary({ params, school }) {
    const { class_id, cms_content_id, sort_by, student_name } = params;
    const learners = learnersOf(school, class_id);
    // Merely opening a module is not enough: only learners with at least one attempt count as
    // done.
    const done = learners
      .map((learner) => ({
        learner,
        ...moduleProgress(school, learner, class_id, cms_content_id),
      }))
      .filter(({ attempts }) => attempts > 0);
    const times = done.map((entry) => entry.time_spent_in_seconds);
    // Accuracy can be missing even after an attempt; such a learner counts in completed_by and the
    // times, but not in the average.
    const accuracies = done.map(({ accuracy }) => accuracy).filter((score) => score !== undefined);
    const rows = done
      .filter(({ learner }) => found(learner, student_name))
      .map(({ learner, accuracy, attempted_on, time_spent_in_seconds, attempts }) => ({
        user_id: learner.user_id,
        username: learner.email,
        full_name: learner.full_name,
        avg_accuracy: accuracy,
        attempted_on,
        last_attempted_on: attempted_on,
        time_spent_in_seconds,
        attempts,
      }));
    return {
      result: sorted(rows, sort_by),
      completed_by: done.length,
      total_students: learners.length,
      avg_accuracy: mean(accuracies),
      highest_avg_accuracy: best(accuracies),
      avg_time_spent_in_seconds: mean(times),
      largest_time_spent_in_seconds: best(times),
    };
  },

  module_user_attempt({ params, school }) {
    const { class_id, cms_content_id, user_id } = params;
    return { result: attemptsAt(school, Number(user_id), class_id, Number(cms_content_id)) };
  },

  learner_lesson_contents_report({ params, school }) {
    const { class_id, lesson_guid, sort_by, user_id } = params;
    // Only the first module of each entry from required is reported.
    const contents = required(lesson_guid).map(([module]) => {
      const { cms_content_id } = module;
      const known = progress(school).of(Number(user_id), class_id, cms_content_id);
      const attempts = attemptsAt(school, Number(user_id), class_id, cms_content_id);
      return { module, known, attempts };
    });
    const videos = contents.filter(({ module }) => module.content_type === "video");
    // The attempt is undefined when attemptsOf gave no row, and then the question counts stay
    // undefined too. The row itself remains, with the time from progress.
    const rows = contents.map(({ module, known, attempts: [attempt] }) => ({
      title: module.title,
      content_type: module.content_type,
      cms_content_id: module.cms_content_id,
      class_id,
      correct_questions: attempt?.correct_questions,
      total_questions: attempt?.total_questions,
      avg_accuracy: known.accuracy ?? null,
      time_spent_in_seconds: known.time_spent_in_seconds,
      attempted_on: known.attempted_on ?? null,
      attempts: known.attempts,
    }));
    // The summary covers all contents of the lesson; the title search narrows only
    // lesson_contents.
    return {
      lesson_summary: {
        ...scoreSummary(contents.flatMap(({ attempts }) => attempts)),
        videos_time_spent: videos.reduce((sum, { known }) => sum + known.time_spent_in_seconds, 0),
      },
      lesson_contents: sorted(
        rows.filter(({ title }) => has(title, params.title)),
        sort_by,
      ),
    };
  },

  cms_assessment_questions({ params }) {
    // The data is JSON, compressed to Base64, whose question_ids is one text such as "370,371".
    // Each number goes through questionOf, so the order asked for is kept.
    const { question_ids } = JSON.parse(LZString.decompressFromBase64(params.data));
    return { questions: question_ids.split(",").map(Number).map(questionOf) };
  },
};
