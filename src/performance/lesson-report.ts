/*
 * Asks the server for the reports of one lesson and turns the answers into what a page draws:
 * mostly cards with ready texts, and table rows as they came. The content type sent with a
 * module's question decides which cards its answer gets. A question that fails gives undefined, so
 * a caller can tell it from a class without results, which gives an empty list and cards at 0 or
 * N/A.
 */
import { fillText, getLang, type TextKey } from "../core/language";
import type { Id, ModuleRecord } from "../core/records";
import type { Sent } from "../core/server/api";
import { convertSecondsToMinutes, verifyTimeInSeconds } from "../core/values/durations";
import { asPercent, type Figure, verifyDecimalNumbers } from "../core/values/numbers";
import { arrangeLesson, numberModules } from "../lessons/player/lesson-modules";
import { ask, askForRows } from "../core/server/ask";
import type { AttemptRow } from "../reports/questions";
import type { StatCard } from "../reports/StatCards.svelte";

/** What teachers and heads read of one lesson: its contents, who did what, and how well. */

type LessonInClass = { course_id: Id; class_id: Id; lesson_guid: string };
type Search = { sort_by: string; student_name: string };

export type StudentRow = {
  user_id: Id;
  username: string;
  full_name: string;
  avg_accuracy?: Figure;
  /**
   * The table of the whole lesson reads attempted_on, those of its contents last_attempted_on. The
   * figures are optional because each kind of content shows different ones.
   */
  attempted_on?: string | null;
  last_attempted_on?: string | null;
  time_spent_in_seconds?: Figure;
  attempts?: number | null;
};

/** One of the lesson's contents as one learner did it. */
export type LearningObjectRow = {
  title: string;
  content_type: string;
  cms_content_id: Id;
  class_id: Id;
  correct_questions?: number;
  total_questions?: number;
  avg_accuracy?: Figure;
  time_spent_in_seconds?: Figure;
  attempted_on?: string | null;
  attempts?: number | null;
};

/**
 * Given both for the whole lesson and for one of its contents: the figures run over the class, the
 * rows over its students.
 */
type Completed = {
  result: StudentRow[];
  completed_by: number;
  total_students: number;
  avg_accuracy?: Figure;
  highest_avg_accuracy?: Figure;
};

/**
 * Only the cards of a video read these times.
 */
type ModuleSummary = Completed & {
  avg_time_spent_in_seconds?: Figure;
  largest_time_spent_in_seconds?: Figure;
};

/**
 * Merges these questions into the shared Operations interface, from which the types of what is
 * sent and given are taken by the question's name. Nothing of this exists at run time.
 */
declare module "../core/server/api" {
  interface Operations {
    class_lesson_summary: { sends: LessonInClass & Search; gives: Completed };
    lesson_module_summary: {
      sends: LessonInClass & Search & { content_type: string; cms_content_id: Id };
      gives: ModuleSummary;
    };
    module_user_attempt: {
      sends: LessonInClass & { cms_content_id: Id; user_id: Id };
      gives: { result: AttemptRow[] };
    };
    learner_lesson_contents_report: {
      sends: {
        is_nomenclature: 0 | 1;
        user_id: Id;
        class_id: Id;
        lesson_guid: string;
        sort_by: string;
        order_by: string;
        title: string;
      };
      gives: {
        lesson_summary: {
          videos_time_spent?: Figure;
          game_avg_accuracy?: Figure;
          assessment_avg_accuracy?: Figure;
        };
        lesson_contents: LearningObjectRow[];
      };
    };
  }
}

/**
 * Made here, not sent by the server. Its order of -1 brings it before the real contents, and
 * getLessonModules relies on that when it takes the first entry as the lesson.
 */
const WHOLE_LESSON: ModuleRecord = {
  title: "lesson_summary",
  content_type: "lesson",
  cms_content_id: 0,
  module_order: -1,
};

/** The lesson as a whole, then its contents in their order, named by their kind and number. */
export async function getLessonModules(
  fields: Sent<"lesson_modules">,
): Promise<ModuleRecord[] | undefined> {
  const rows = await askForRows("lesson_modules", fields);
  if (!rows) return;
  // A repeated content is dropped, and numbers follow the sorted order: an assessment at 3, the
  // same video twice at 1, html_zip at 2 and a video at 4 become Video 1, Interactive, Assessment,
  // Video 2. A kind that occurs once gets no number. Without rows, the lesson alone is left.
  const [lesson, ...modules] = numberModules(arrangeLesson([WHOLE_LESSON, ...rows]));
  return [{ ...lesson, content_type_title: { value: "overall_summary" } }, ...modules];
}

/**
 * Counts that are missing or null become 0, so an empty answer reads "0 of 0".
 */
const countCard = (title: TextKey, { completed_by, total_students }: Partial<Completed>) => ({
  title,
  icon: "ri-file-list-line",
  value: fillText(getLang("count_of_total"), {
    count: completed_by ?? 0,
    total: total_students ?? 0,
  }),
});
const averageCard = (title: TextKey, value: string) => ({
  title,
  icon: "ri-line-chart-line",
  value,
});
const bestCard = (title: TextKey, value: string) => ({ title, icon: "ri-medal-2-line", value });

/**
 * A missing average stands at 0% here, whereas moduleCards shows N/A for it.
 */
export async function getClassLessonSummary(fields: Sent<"class_lesson_summary">) {
  const data = await ask("class_lesson_summary", fields);
  if (!data) return;
  const cards: StatCard[] = [
    countCard("completed_by", data),
    averageCard("lesson_class_average", asPercent(data.avg_accuracy)),
    bestCard("highest_score", asPercent(data.highest_avg_accuracy)),
  ];
  return { cards, rows: data.result ?? [] };
}

/**
 * Kinds that get only a count of who opened them, without score or time. studentColumns reads the
 * same list, so a kind added here changes both its cards and its table columns.
 */
export const DOCUMENTS = ["document", "link", "e_book", "html_zip"];

export async function getLessonModuleSummary(fields: Sent<"lesson_module_summary">) {
  const data = await ask("lesson_module_summary", fields);
  // The kind is taken from the request, because the answer's type doesn't carry it.
  return data && { cards: moduleCards(fields.content_type, data), rows: data.result ?? [] };
}

/**
 * A kind that none of the cases names is treated as a game. With 12 of 30 students and an average
 * of 72.456, a game reads "12 of 30" and "72.46%", and a missing best score reads "N/A".
 */
function moduleCards(type: string, summary: Partial<ModuleSummary>): StatCard[] {
  if (DOCUMENTS.includes(type)) return [countCard("accessed_by", summary)];
  if (type === "video") {
    // An average of 75 seconds reads "1m 15s".
    return [
      countCard("watched_by", summary),
      averageCard("average_watch_time", verifyTimeInSeconds(summary.avg_time_spent_in_seconds)),
      bestCard("longest_watch_time", verifyTimeInSeconds(summary.largest_time_spent_in_seconds)),
    ];
  }
  const isAssessment = type === "assessment";
  return [
    countCard(isAssessment ? "completed_by" : "played_by", summary),
    averageCard(
      isAssessment ? "assessment_class_average" : "game_class_average",
      verifyDecimalNumbers(summary.avg_accuracy),
    ),
    bestCard("highest_score", verifyDecimalNumbers(summary.highest_avg_accuracy)),
  ];
}

export async function getModuleUserAttempts(fields: Sent<"module_user_attempt">) {
  const data = await ask("module_user_attempt", fields);
  // A failure passes through as undefined, while an answer without rows becomes an empty list.
  return data && (data.result ?? []);
}

/** One learner's results in one lesson. */
export async function callLessonsContentsAPI(fields: Sent<"learner_lesson_contents_report">) {
  const data = await ask("learner_lesson_contents_report", fields);
  if (!data) return;
  // An absent summary gives cards without figures instead of an error, and absent contents give an
  // empty table.
  const { lesson_summary = {}, lesson_contents = [] } = data;
  const cards: StatCard[] = [
    {
      title: "video_watch_time",
      icon: "ri-video-line",
      value: convertSecondsToMinutes(lesson_summary.videos_time_spent, "N/A"),
    },
    {
      title: "avg_game_score",
      icon: "ri-gamepad-line",
      value: verifyDecimalNumbers(lesson_summary.game_avg_accuracy, 1),
    },
    {
      title: "avg_assessment_score",
      icon: "ri-article-line",
      value: verifyDecimalNumbers(lesson_summary.assessment_avg_accuracy, 1),
    },
  ];
  return { cards, rows: lesson_contents };
}
