import { EnumContentStatus } from "../core/enums";
import type { Id } from "../core/records";
import { getLang } from "../core/language";
import { verifyTimeInSeconds } from "../core/values/durations";
import {
  asPercent,
  checkIfNull,
  type Figure,
  getPercentage,
  verifyDecimalNumbers,
} from "../core/values/numbers";
import { localMoment } from "../core/values/time";
import { ask, askForPage } from "../core/server/ask";
import type { Period } from "./ranges";
import { type RatedLesson, strengthsAndWeaknesses } from "./loaders";
import type { Column } from "./PerformanceTable.svelte";
import { findRows } from "./report-list.svelte";
import type { StatCard } from "./StatCards.svelte";

/** What learners read of their own work: overall, and in one class. */

type InClass = Period & { class_id: Id };
type PageSent = InClass & { page: number };

export type LessonRow = {
  id: Id;
  lesson_name: string;
  subject: string;
  completion: Figure;
  avg_accuracy: Figure;
  /** One of `EnumContentStatus`. */
  completion_type: number;
  /** 0 while nothing that gives a score was tried. */
  is_trackable_attempted: number;
  /** UTC */
  attempted_on: string | null;
  lesson_guid: string;
  course_id: Id;
  class_id: Id;
};

export type AssignmentReportRow = {
  id: Id;
  assignment_id?: Id;
  title: string;
  subject: string;
  earned_score: Figure;
  is_late_submission: number | boolean;
};

export type SubjectScore = { subject: string; completion?: number; score: Figure };

declare module "../core/server/api" {
  interface Operations {
    learner_stats_global: {
      sends: Period;
      gives: {
        stats: { lessons_completed?: number; time_spent_in_seconds?: Figure };
        avg_accuracy: Figure;
        assignments: { subject: string; accuracy: Figure; total_completions?: number }[];
        assignments_total: { subject: string; total_assignments: number }[];
      };
    };
    learner_stats_classwise: {
      sends: InClass;
      /** The figures of the lessons, then those of the assignments. */
      gives: {
        report: [
          { lessons_completed?: number; lessons_avg_accuracy?: Figure }?,
          { total_assignments?: number; assignment_accuracy?: Figure }?,
        ];
      };
    };
    learner_stats_summary: {
      sends: InClass;
      gives: { strength: RatedLesson[]; weakness: RatedLesson[] };
    };
    lessons_report: {
      sends: PageSent & { is_completed: 0 | 1 };
      gives: { result: LessonRow[]; total_pages: number };
    };
    assignments_report: {
      sends: PageSent;
      gives: { result: AssignmentReportRow[]; total_pages: number };
    };
  }
}

const lessonsCard = (value?: number): StatCard => ({
  title: "lesson_completed",
  icon: "ri-book-read-line",
  value: value ?? 0,
});
const scoreCard = (value: Figure): StatCard => ({
  title: "aggregate_score_classes",
  icon: "ri-medal-2-line",
  value: asPercent(value),
});
const assignmentCards = (total: number, score: string | number): StatCard[] => [
  { title: "total_assignments", icon: "ri-file-copy-2-line", value: total },
  { title: "avg_assignment_Score", icon: "ri-copper-coin-line", value: score },
];

export async function getOverview(period: Period) {
  const data = await ask("learner_stats_global", period);
  if (!data) return;
  const { stats, avg_accuracy } = data;
  const assignments = data.assignments ?? [];
  const assignments_total = data.assignments_total ?? [];

  const sum = (values: Figure[]) => values.reduce<number>((all, value) => all + Number(value), 0);
  const completions = assignments.map(({ total_completions = 0 }) => total_completions);
  // Work that nobody has graded yet has none.
  const scores = assignments
    .map(({ accuracy }) => accuracy)
    .filter((score) => checkIfNull(score, null) !== null);
  const cards: StatCard[] = [
    lessonsCard(stats?.lessons_completed),
    {
      title: "time_spent_learning",
      icon: "ri-time-line",
      value: verifyTimeInSeconds(stats?.time_spent_in_seconds),
    },
    scoreCard(avg_accuracy),
    ...assignmentCards(
      sum(completions),
      scores.length ? asPercent(sum(scores) / scores.length) : 0,
    ),
  ];
  const subjects = assignments.map(({ subject, accuracy, total_completions = 0 }): SubjectScore => {
    const total = assignments_total.find((entry) => entry.subject === subject)?.total_assignments;
    const completion = total ? getPercentage(total_completions, total) : undefined;
    return { subject, completion, score: accuracy };
  });
  return { cards, subjects };
}

export async function getClassFigures(fields: InClass) {
  const data = await ask("learner_stats_classwise", fields);
  if (!data) return;
  const [lessons, assignments] = data.report ?? [];
  const cards = [
    lessonsCard(lessons?.lessons_completed),
    scoreCard(lessons?.lessons_avg_accuracy),
    ...assignmentCards(
      assignments?.total_assignments ?? 0,
      asPercent(assignments?.assignment_accuracy),
    ),
  ];
  return { cards, subjects: [] };
}

export async function getLessonTotals(class_id: Id) {
  const data = await ask("learner_lesson_stats", { class_id });
  const { lessons_completed, total_lessons } = data?.report?.[0] ?? {};
  return data && { completed: lessons_completed ?? 0, total: total_lessons ?? 0 };
}

export async function getStrengths(fields: InClass) {
  const data = await ask("learner_stats_summary", fields);
  return data && strengthsAndWeaknesses(data);
}

/** Under the name of a class stands its subject alone: some servers send what is done in all classes. */
const isOf =
  (subject = "") =>
  (row: { subject: string }) =>
    !subject || row.subject?.toLowerCase() === subject.toLowerCase();

export const getLessonsReport = (fields: PageSent, subject?: string) =>
  findRows(
    fields.page,
    (page) => askForPage("lessons_report", { ...fields, page, is_completed: 0 }),
    isOf(subject),
  );

export const getAssignmentsReport = (fields: PageSent, subject?: string) =>
  findRows(
    fields.page,
    (page) => askForPage("assignments_report", { ...fields, page }),
    isOf(subject),
  );

const hasNoScore = ({ completion_type, is_trackable_attempted }: LessonRow) =>
  completion_type === EnumContentStatus.COMPLETED && is_trackable_attempted === 0;

export const lessonColumns: Column<LessonRow>[] = [
  {
    title: "completed_lessons",
    value: ({ lesson_name }) => lesson_name,
    subject: ({ subject }) => subject,
  },
  { title: "completion", value: ({ completion }) => completion, isProgress: true },
  {
    title: "score_in_percent",
    value: (row) => (hasNoScore(row) ? "-" : asPercent(row.avg_accuracy)),
  },
  {
    title: "attempted_on",
    value: ({ attempted_on }) => (attempted_on ? localMoment(attempted_on) : "N/A"),
  },
];

export const assignmentColumns: Column<AssignmentReportRow>[] = [
  {
    title: "assignment_progress",
    value: ({ title }) => title,
    subject: ({ subject }) => subject,
  },
  {
    title: "score_in_percent",
    value: ({ earned_score }) => (Number(earned_score) ? verifyDecimalNumbers(earned_score) : "-"),
  },
  {
    title: "submission",
    value: ({ is_late_submission }) => getLang(is_late_submission ? "late" : "ontime"),
  },
];
