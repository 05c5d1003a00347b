import { get } from "svelte/store";
import { isAssignmentEnabled } from "../../core/editions";
import type { TextKey } from "../../core/language";
import type { Id } from "../../core/records";
import { isAnsweredHere } from "../../core/server/offline";
import type { Sent } from "../../core/server/api";
import { ask, askForPage } from "../../core/server/ask";
import { asPercent, type Figure } from "../../core/values/numbers";
import type { Period } from "../../reports/ranges";
import { type RatedLesson, strengthsAndWeaknesses } from "../../reports/loaders";
import type { Column } from "../../reports/PerformanceTable.svelte";
import type { StatCard } from "../../reports/StatCards.svelte";

/** What a teacher reads of one class. */

type InClass = Period & { class_id: Id };

type RankedLearner = {
  /** What the average is of: "lesson" or something else. */
  type: string;
  full_name: string;
  avg_accuracy: Figure;
};

export type ClassLesson = {
  lesson_name: string;
  lesson_guid: string;
  avg_accuracy: Figure;
  /** In percent of the class. */
  completed_by: Figure;
};

declare module "../../core/server/api" {
  interface Operations {
    performance_teacher: {
      sends: InClass;
      gives: {
        report: [
          { active_users?: number }?,
          { lessons_avg_accuracy?: Figure }?,
          { total_assignments?: number; assignment_accuracy?: Figure }?,
        ];
        /** One row for each assignment, in percent. */
        total_turnedIn: { total_submissions: Figure }[];
      };
    };
    performance_lessons_summary: {
      sends: InClass;
      gives: { strength: RatedLesson[]; weakness: RatedLesson[] };
    };
    class_performance_summary: { sends: InClass; gives: { result: RankedLearner[] } };
    teacher_class_performance: {
      sends: InClass & { page: number };
      gives: { result: ClassLesson[]; total_pages: number };
    };
  }
}

export async function getClassCards(fields: InClass): Promise<StatCard[] | undefined> {
  const data = await ask("performance_teacher", fields);
  if (!data) return;
  const [people, lessons, assignments] = data.report ?? [];
  const isOffline = get(isAnsweredHere);
  const cards: StatCard[] = [
    {
      title: isOffline ? "total_students" : "active_students",
      icon: "ri-group-line",
      value: people?.active_users ?? 0,
    },
    {
      title: "average_lesson_score",
      icon: "ri-medal-2-line",
      value: asPercent(lessons?.lessons_avg_accuracy),
    },
  ];
  if (isOffline || !isAssignmentEnabled()) return cards;

  const turnedIn = (data.total_turnedIn ?? []).map((row) => Number(row.total_submissions));
  const sum = turnedIn.reduce((total, value) => total + value, 0);
  return [
    ...cards,
    {
      title: "total_assignments",
      icon: "ri-file-copy-2-line",
      value: assignments?.total_assignments ?? 0,
    },
    {
      title: "assignment_turn_in",
      icon: "ri-inbox-archive-line",
      value: turnedIn.length ? asPercent(sum / turnedIn.length) : 0,
    },
    {
      title: "average_assignment_score",
      icon: "ri-copper-coin-line",
      value: asPercent(assignments?.assignment_accuracy),
    },
  ];
}

export async function getRatedLessons(fields: InClass) {
  const data = await ask("performance_lessons_summary", fields);
  return data && strengthsAndWeaknesses(data, Infinity);
}

const TOP = 5;
const PASSED = 50;

/** The five at either end, as far as they are on that side of the middle. */
export async function getRankedLearners(fields: InClass) {
  const data = await ask("class_performance_summary", fields);
  if (!data) return;
  const ranked = (data.result ?? [])
    .filter(({ type }) => type === "lesson")
    .sort((first, second) => Number(first.avg_accuracy) - Number(second.avg_accuracy));
  const isLow = ({ avg_accuracy }: RankedLearner) => Number(avg_accuracy) <= PASSED;
  return {
    lowest: ranked.slice(0, TOP).filter(isLow),
    highest: ranked
      .slice(-TOP)
      .reverse()
      .filter((learner) => !isLow(learner)),
  };
}

export const getClassLessons = (fields: Sent<"teacher_class_performance">) =>
  askForPage("teacher_class_performance", fields);

/** No result has no sign. */
const score = (value: Figure) => (Number(value) ? asPercent(value) : 0);

/** `title` says at which end these are. */
export const rankedColumns = (title: TextKey): Column<RankedLearner>[] => [
  { title, value: ({ full_name }) => full_name },
  { title: "lesson_avg_percent", value: ({ avg_accuracy }) => score(avg_accuracy) },
];

export const lessonColumns: Column<ClassLesson>[] = [
  { title: "lesson_progress", value: ({ lesson_name }) => lesson_name },
  { title: "avg_lesson_score", value: ({ avg_accuracy }) => score(avg_accuracy) },
  { title: "completed", value: ({ completed_by }) => score(completed_by) },
];
