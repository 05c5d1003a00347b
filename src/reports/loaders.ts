import type { TextKey } from "../core/language";
import type { Id } from "../core/records";
import type { Sent } from "../core/server/api";
import { convertSecondsToMinutes } from "../core/values/durations";
import {
  asPercent,
  type Figure,
  verifyDecimalNumbers,
  verifyIntegerNumbers,
} from "../core/values/numbers";
import type { OverTime } from "./days";
import { ask } from "../core/server/ask";
import type { Period } from "./ranges";
import type { Column } from "./PerformanceTable.svelte";
import type { StatCard } from "./StatCards.svelte";
import type { GradeRow, LearnerClassRow, TeacherClassRow, TopicRow } from "./tables/rows";

/** What heads and teachers read of one person: figures, trends and classes. */

type Person = Period & { user_id: Id };
type LearnerInClass = Person & { class_id: Id };
type LessonsOf = LearnerInClass & { is_nomenclature: 0 | 1 };

/** One entry for each day or, with `is_month_wise`, for each month; the server chooses. */
type Trend<Entry> = { report: Entry[]; is_month_wise: number | boolean };
/** A month's number, 1 to 12, and its year; or a day as ISO time in the field `Day`. */
type Moment<Day extends string> = { month?: number; year?: number } & Partial<Record<Day, string>>;
export type TimeSpent = Moment<"date"> & { total_time_spent_in_seconds: number };
export type ScoreTrend = Moment<"date_range"> & { data_avg: number | null };

type PersonSummary = {
  lessons_completion?: Figure;
  lessons_completions?: Figure;
  lessons_avg_accuracy?: Figure;
  avg_attendance?: Figure;
  assignments_avg_accuracy?: Figure;
  assessment_avg_accuracy?: Figure;
};
/** `attendance_mode` is for the summary itself: without attendance it has no such figure. */
type SummarySent = Person & { attendance_mode?: number };

export type RatedLesson = { lesson_name: string; avg_accuracy: number | string };

declare module "../core/server/api" {
  interface Operations {
    principal_last_sync_date: {
      sends: { user_id: Id; is_teacher: 0 | 1 };
      gives: { synced_on: string };
    };
    mystudent_time_spent: {
      sends: Person & { is_teacher: 0 | 1 };
      gives: Trend<TimeSpent> & { total_time_spent_in_seconds: number };
    };
    mystudent_summary: { sends: SummarySent; gives: { report: PersonSummary[] } };
    myteacher_summary: { sends: SummarySent; gives: { report: PersonSummary[] } };
    mystudent_subjects_performance: {
      sends: Person;
      gives: { report: LearnerClassRow[] };
    };
    myteacher_classwise_performance: { sends: Person; gives: { report: TeacherClassRow[] } };
    learner_class_summary: {
      sends: LessonsOf;
      gives: {
        summary: {
          lessons_completion?: Figure;
          lessons_avg_accuracy?: Figure;
          assessments_taken?: Figure;
          time_spent_in_seconds?: Figure;
        };
      };
    };
    learner_performance_trend: { sends: LessonsOf; gives: Trend<ScoreTrend> };
    learner_class_lesson_stats: {
      sends: LearnerInClass;
      gives: { strength: RatedLesson[]; weakness: RatedLesson[] };
    };
    learner_class_lesson_report: {
      sends: LessonsOf & { sort_by: string; order_by: string; topic_name: string };
      gives: { topics: TopicRow[] };
    };
    subjectwise_grades_report: {
      sends: Period & { grade: string; subject: string; sort_by: string };
      gives: { summary: GradeRow[] };
    };
  }
}

/** The UTC time of the last synchronisation; the empty text without one. */
export async function getLastSyncDate(fields: Sent<"principal_last_sync_date">) {
  const data = await ask("principal_last_sync_date", fields);
  return data && (data.synced_on ?? "");
}

export const overTime = <Entry>(
  { report, is_month_wise }: Partial<Trend<Entry>>,
  { end_date }: Period,
): OverTime<Entry> => ({ report: report ?? [], is_month_wise: Boolean(is_month_wise), end_date });

export async function getTimeSpent(fields: Sent<"mystudent_time_spent">) {
  const data = await ask("mystudent_time_spent", fields);
  return (
    data && {
      ...overTime(data, fields),
      total: convertSecondsToMinutes(data.total_time_spent_in_seconds, ""),
    }
  );
}

export async function getLearnerPerformanceTrend(fields: LessonsOf) {
  const data = await ask("learner_performance_trend", fields);
  return data && overTime(data, fields);
}

/** The figures of rings: numbers, or nothing where there is no result. */
function personCards(
  { attendance_mode = 0 }: SummarySent,
  summary: PersonSummary,
  last: StatCard,
): StatCard[] {
  const { lessons_avg_accuracy, avg_attendance } = summary;
  return [
    {
      title: "lesson_completion",
      value: summary.lessons_completion ?? summary.lessons_completions,
    },
    { title: "lesson_score", value: lessons_avg_accuracy },
    ...(attendance_mode > 0 ? [{ title: "attendance", value: avg_attendance } as const] : []),
    last,
  ];
}

export async function myStudentPerformanceSummary(fields: SummarySent) {
  const data = await ask("mystudent_summary", fields);
  const summary = data?.report?.[0] ?? {};
  const last = { title: "assignment_score", value: summary.assignments_avg_accuracy } as const;
  return data && personCards(fields, summary, last);
}

export async function myTeacherPerformanceSummary(fields: SummarySent) {
  const data = await ask("myteacher_summary", fields);
  const summary = data?.report?.[0] ?? {};
  const last = { title: "assessment", value: summary.assessment_avg_accuracy } as const;
  return data && personCards(fields, summary, last);
}

function firstTeacher(teachers: string | null): string | undefined {
  return (JSON.parse(teachers || "[]") as { full_name?: string }[] | null)?.[0]?.full_name;
}

export async function myStudentClassPerformance(fields: Person) {
  const data = await ask("mystudent_subjects_performance", fields);
  return (
    data && (data.report ?? []).map((row) => ({ ...row, teacher: firstTeacher(row.teachers) }))
  );
}

export async function myTeacherClassPerformance(fields: Person) {
  const data = await ask("myteacher_classwise_performance", fields);
  return data && (data.report ?? []);
}

export async function subjectwiseGradesReport(fields: Sent<"subjectwise_grades_report">) {
  const data = await ask("subjectwise_grades_report", fields);
  return data && (data.summary ?? []);
}

export async function learnerClassSummary(fields: LessonsOf): Promise<StatCard[] | undefined> {
  const data = await ask("learner_class_summary", fields);
  const summary = data?.summary ?? {};
  return (
    data && [
      { title: "lesson_completion", value: verifyDecimalNumbers(summary.lessons_completion, 1) },
      { title: "lesson_score", value: verifyDecimalNumbers(summary.lessons_avg_accuracy, 1) },
      {
        title: "assessments",
        value: verifyIntegerNumbers(summary.assessments_taken),
        is_average: false,
      },
      {
        title: "average_study_time",
        value: convertSecondsToMinutes(summary.time_spent_in_seconds, "N/A"),
        is_average: false,
      },
    ]
  );
}

const TOP = 5;

/** The lessons that went best and those to go over again; one between 60 and 61 may be both. */
export function strengthsAndWeaknesses(
  rated: { strength?: RatedLesson[] | null; weakness?: RatedLesson[] | null },
  count = TOP,
) {
  return {
    strengths: (rated.strength ?? [])
      .filter(({ avg_accuracy }) => Number(avg_accuracy) > 60)
      .slice(0, count),
    weaknesses: (rated.weakness ?? [])
      .filter(({ avg_accuracy }) => Number(avg_accuracy) < 61)
      .slice(0, count),
  };
}

/** `title` says whether these are the strong or the weak ones, `average` whose score is shown. */
export const ratedColumns = (
  title: TextKey,
  average: TextKey = "class_average",
): Column<RatedLesson>[] => [
  { title, value: ({ lesson_name }) => lesson_name },
  {
    title: average,
    // No result has no sign.
    value: ({ avg_accuracy }) => (Number(avg_accuracy) ? asPercent(avg_accuracy) : 0),
  },
];

export async function learnerClassLessonStats(fields: LearnerInClass) {
  const data = await ask("learner_class_lesson_stats", fields);
  return data && strengthsAndWeaknesses(data);
}

export async function learnerClassLessonReport(fields: Sent<"learner_class_lesson_report">) {
  const data = await ask("learner_class_lesson_report", fields);
  return data && (data.topics ?? []);
}
