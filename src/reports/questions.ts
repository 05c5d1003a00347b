import type { Id, ModuleRecord } from "../core/records";
import { callWebAPI, replyOf, type Sent } from "../core/server/api";
import { lzStringEncrypt } from "../core/values/compact-values";
import { groupBy } from "../core/values/lists";
import { type Figure, verifyDecimalNumbers } from "../core/values/numbers";
import { load } from "./load";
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

/** Nothing in it where the text is empty or damaged. */
export function answersOf({ json_data }: Pick<AttemptRow, "json_data">): Answer[] {
  try {
    const answers: unknown = JSON.parse(json_data || "[]");
    return Array.isArray(answers) ? answers : [];
  } catch {
    return [];
  }
}

export const idsOf = (answers: Answer[]) => answers.map(({ QuestionId }) => QuestionId).join(",");

/** By their ids joined by commas, or all that an assessment's container holds. */
export async function getAssessmentQuestions(
  wanted: { question_ids: string } | { container_id: Id },
): Promise<Question[] | undefined> {
  const data =
    "container_id" in wanted
      ? await load("non_lesson_assessment_questions", wanted)
      : await load("cms_assessment_questions", { data: lzStringEncrypt(JSON.stringify(wanted)) });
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

// Assignments

/** One of an assignment's modules, as the learner did it. */
type TrackedModule = Pick<ModuleRecord, "content_type" | "cms_container_guid"> & {
  users_content_attempts_id: Id;
};

export async function getAssignmentUserAttempts(
  fields: Sent<"assignment_user_attempt">,
): Promise<AttemptRow[] | null> {
  const reply = await replyOf(callWebAPI("assignment_user_attempt", fields));
  if (reply?.error_code === 0) return reply.data?.result ?? [];
  console.error("Error in response:", reply);
  return null;
}

export async function getLearnerAssignmentSummary(
  fields: Sent<"learner_assignment_summary">,
): Promise<StatCard[] | undefined> {
  const data = await load("learner_assignment_summary", fields);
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

/** `tracking` is the assignment's list of modules. An assessment of its own brings its questions. */
export async function getAttemptQuestionsWithAnswers(
  attemptId: Id,
  attempts: AttemptRow[],
  tracking: TrackedModule[],
): Promise<Question[] | undefined> {
  const isWanted = (id: Id) => String(id) === String(attemptId);
  const module = tracking.find((entry) => isWanted(entry.users_content_attempts_id));
  const attempt = attempts.find(({ id }) => isWanted(id));
  if (!module || !attempt) {
    console.error(`No content found for assignmentId: ${attemptId}`);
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
  attempted_on: string | null;
};
/** The last two are JSON text. */
type TestResult = TestFigures & { json_data: string | null; json_metadata: string | null };
export type TestAttempt = TestFigures & {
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
): Promise<TestAttempt[]> {
  try {
    const { data } = await callWebAPI("tollan_test_results", fields);
    return (data ?? []).map(readResult);
  } catch (error) {
    console.error("Error fetching test results:", error);
    return [];
  }
}

export function groupQuestionIdsBySubject(
  answers: Answer[],
): { subject: string; questionIds: string }[] {
  return [...groupBy(answers, "Subject")].map(([subject = "", ofSubject]) => ({
    subject,
    questionIds: idsOf(ofSubject),
  }));
}
