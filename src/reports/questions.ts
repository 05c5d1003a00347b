import type { Id, ModuleRecord, NavigationContext } from "../core/records";
import type { Sent } from "../core/server/api";
import { lzStringEncrypt } from "../core/values/compact-values";
import { groupBy, readList } from "../core/values/lists";
import { type Figure, verifyDecimalNumbers } from "../core/values/numbers";
import { ask, askForRows } from "../core/server/ask";
import { isSameId } from "../core/values/same-id";
import type { StatCard } from "./StatCards.svelte";

/** What a learner answered, and the questions it was asked by. */

export type Answer = {
  QuestionId: Id;
  Subject?: string;
  IsCorrect: boolean | number;
  /** The number of the chosen option; empty or 0 when none was chosen. */
  UserResponse: number | string | null;
};

/** Texts with formatting, pictures and formulas; the options are numbered from 1. */
export type Question = {
  question_id: Id;
  question: string;
  [option: `option${number}`]: string | undefined;

  // What the learner did
  is_correct?: boolean | number;
  user_response?: Answer["UserResponse"];
  selected_option?: string;
};

export type AttemptRow = {
  id: Id;
  attempt_number?: number;
  title?: string;
  content_type?: string;
  accuracy?: Figure;
  correct_questions?: number;
  total_questions?: number;
  time_spent_in_seconds?: Figure;
  attempted_on?: string | null;
  /** JSON text: a list of `Answer`. */
  json_data?: string | null;
};

type Questions = { articles?: unknown[]; questions?: Question[] };

declare module "../core/server/api" {
  interface Operations {
    /** `data` is the compact form of JSON text: {"question_ids": ids joined by commas}. */
    cms_assessment_questions: { sends: { data: string }; gives: Questions };
    non_lesson_assessment_questions: { sends: { container_id: Id }; gives: Questions };
    assignment_user_attempt: {
      sends: { class_id: Id; user_id: Id; users_content_attempts_ids: string };
      gives: { result: AttemptRow[] };
    };
    learner_assignment_summary: {
      sends: { users_assignment_id: Id };
      gives: { summary: { games_accuracy?: Figure; assessment_accuracy?: Figure } };
    };
    tollan_test_results: {
      sends: { attempt_id: Id; lesson_guid?: string; cms_course_id?: Id };
      gives: TestResult[];
    };
  }
}

export const answersOf = ({ json_data }: Pick<AttemptRow, "json_data">): Answer[] =>
  readList(json_data);

const idsOf = (answers: Answer[]) => answers.map(({ QuestionId }) => QuestionId).join(",");

/** By their ids joined by commas, or all that an assessment's container holds. */
export async function getAssessmentQuestions(
  wanted: { question_ids: string } | { container_id: Id },
): Promise<Question[] | undefined> {
  const data =
    "container_id" in wanted
      ? await ask("non_lesson_assessment_questions", wanted)
      : await ask("cms_assessment_questions", { data: lzStringEncrypt(JSON.stringify(wanted)) });
  return data && (data.questions ?? []);
}

/** The questions with what the learner chose; one without an answer was skipped. */
export function mergeAnswers(questions: Question[], answers: Answer[]): Question[] {
  const given = new Map(answers.map((answer) => [String(answer.QuestionId), answer]));
  return questions.map((question) => {
    const answer = given.get(String(question.question_id));
    return answer
      ? {
          ...question,
          is_correct: answer.IsCorrect,
          user_response: answer.UserResponse,
          selected_option: question[`option${Number(answer.UserResponse)}`],
        }
      : question;
  });
}

/** One attempt's questions with the learner's answers. */
export async function getAttemptQuestions(attempt: AttemptRow): Promise<Question[] | undefined> {
  const answers = answersOf(attempt);
  const questions = await getAssessmentQuestions({ question_ids: idsOf(answers) });
  return questions && mergeAnswers(questions, answers);
}

/**
 * The same, for a table in which attempts are opened and closed: what was opened last is not asked
 * for again, unless that failed.
 */
export function rememberingQuestions(): typeof getAttemptQuestions {
  let last: { attempt?: AttemptRow; questions?: Question[] } = {};
  return async (attempt) => {
    const held = last.attempt === attempt ? last.questions : undefined;
    const questions = held ?? (await getAttemptQuestions(attempt));
    last = { attempt, questions };
    return questions;
  };
}

// Assignments

/** One of an assignment's modules, as the learner did it. */
type TrackedModule = Pick<ModuleRecord, "title" | "content_type" | "cms_container_guid"> & {
  users_content_attempts_id?: Id;
};

/** What a learner did of an assignment; `tracking_data` is JSON text: a list of its modules. */
type Work = NavigationContext["studentData"];

const trackedModules = (work: Work) => readList<TrackedModule>(work?.tracking_data);

const moduleOf = (modules: TrackedModule[], { id }: AttemptRow) =>
  modules.find((module) => isSameId(module.users_content_attempts_id, id));

/** The last attempt at each module. */
export async function getAssignmentUserAttempts(
  fields: { class_id: Id; user_id: Id },
  work: Work,
): Promise<AttemptRow[] | undefined> {
  const modules = trackedModules(work);
  const ids = modules.map((module) => module.users_content_attempts_id).join(",");
  const data = await ask("assignment_user_attempt", {
    ...fields,
    users_content_attempts_ids: ids,
  });
  return (
    data &&
    (data.result ?? []).map((row) => {
      const { title, content_type } = moduleOf(modules, row) ?? {};
      return { ...row, title: row.title ?? title, content_type };
    })
  );
}

export async function getLearnerAssignmentSummary(
  fields: Sent<"learner_assignment_summary">,
): Promise<StatCard[] | undefined> {
  const data = await ask("learner_assignment_summary", fields);
  const { games_accuracy, assessment_accuracy } = data?.summary ?? {};
  return (
    data && [
      {
        title: "avg_game_score",
        icon: "ri-gamepad-line",
        value: verifyDecimalNumbers(games_accuracy, 1),
      },
      {
        title: "avg_assessment_score",
        icon: "ri-article-line",
        value: verifyDecimalNumbers(assessment_accuracy, 1),
      },
    ]
  );
}

/** The questions of an attempt at one of the modules; an assessment of its own brings them along. */
export async function getAttemptQuestionsWithAnswers(
  attempt: AttemptRow,
  work: Work,
): Promise<Question[] | undefined> {
  const module = moduleOf(trackedModules(work), attempt);
  if (!module) {
    console.error(`No content found for assignmentId: ${attempt.id}`);
    return [];
  }
  const { content_type, cms_container_guid } = module;
  if (content_type !== "assessment" || !cms_container_guid) return getAttemptQuestions(attempt);
  const questions = await getAssessmentQuestions({ container_id: cms_container_guid });
  return questions && mergeAnswers(questions, answersOf(attempt));
}

// Entrance tests

type TestFigures = {
  title: string;
  /** One of `TollanContentType`. */
  content_subtype: string;
  correct_questions: number;
  total_questions: number;
  weighted_score: number;
  total_score: number;
  time_spent_in_seconds: Figure;
  /** UTC. */
  attempted_on: string | null;
};
/** The last two are JSON text. */
type TestResult = TestFigures & { json_data: string | null; json_metadata: string | null };
type TestAttempt = TestFigures & {
  json_data: Answer[];
  /** `timer` is in seconds; `assessment_type` 2 is a past paper. */
  json_metadata: { assessment_type?: Id; timer?: number } | null;
};

const readResult = (result: TestResult): TestAttempt => ({
  ...result,
  json_data: JSON.parse(result.json_data || "[]"),
  json_metadata: JSON.parse(result.json_metadata || "null"),
});

export async function getTestAttemptResults(
  fields: Sent<"tollan_test_results">,
): Promise<TestAttempt[] | undefined> {
  const results = await askForRows("tollan_test_results", fields);
  return results?.map(readResult);
}

export function groupQuestionIdsBySubject(
  answers: Answer[],
): { subject: string; questionIds: string }[] {
  return [...groupBy(answers, "Subject")].map(([subject = "", ofSubject]) => ({
    subject,
    questionIds: idsOf(ofSubject),
  }));
}
