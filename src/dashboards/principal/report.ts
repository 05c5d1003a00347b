/*
 * Asks the server for a principal's school figures and turns each answer into rows or cards that
 * pages can show. The operations are declared first, with what they send and give, and the
 * functions below pass their names to ask, which is typed by them. Each function lets an empty
 * result of ask through as it is, so callers must expect undefined. An answer that merely lacks
 * figures still gives its full set of cards, with "N/A" in place of the values.
 */
import type { TextKey } from "../../core/language";
import type { Sent } from "../../core/server/api";
import { convertSecondsToMinutes, verifyTimeInSeconds } from "../../core/values/durations";
import type { Figure } from "../../core/values/numbers";
import { ask } from "../../core/server/ask";
import type { Period } from "../../reports/ranges";
import { overTime, type ScoreTrend } from "../../reports/loaders";
import type { StatCard } from "../../reports/StatCards.svelte";
import { activityCards, count, percent, withIcon } from "../cards";
import type { InGrade } from "../../reports/tables/people";

/** What a principal reads of the school: its averages and its subjects. */

/** Of an institution that calls its learners teachers. */
type Renamed = Period & { is_nomenclature: 1 };

/**
 * Merges these operations into the interface of the api module, so that names, fields and answers
 * are checked together. A name used with ask below has to be declared here with the same spelling.
 */
declare module "../../core/server/api" {
  interface Operations {
    dashboard_subject_performance: {
      sends: InGrade;
      gives: {
        report: { subject: string; avg_accuracy_lessons: Figure; lesson_completions: Figure }[];
      };
    };
    dashboard_performance_summary: {
      sends: InGrade & { attendance_mode: number };
      gives: {
        /**
         * A tuple whose places carry the meaning: lessons, then assignments, then attendance. Any
         * place may be empty, so readers must go by position and allow for a missing entry.
         */
        summary: [
          { lessons_completions?: Figure; lessons_avg_accuracy?: Figure }?,
          { avg_assignment_accuracy?: Figure }?,
          { attendance_avg?: Figure }?,
        ];
      };
    };
    dashboard_assignment_stats: {
      sends: InGrade;
      gives: {
        report: {
          assignments_total?: Figure;
          avg_assignments_turnedin?: Figure;
          assignments_total_completed?: Figure;
        }[];
      };
    };
    dashboard_performance_trend: {
      sends: InGrade;
      gives: { report: ScoreTrend[]; is_month_wise: number | boolean };
    };
    principal_dashboard_summary: {
      sends: InGrade & Renamed;
      gives: {
        summary: {
          lessons_avg_accuracy?: Figure;
          lessons_completions?: Figure;
          time_spent_in_seconds?: Figure;
        };
      };
    };
    myteachers_summary: {
      sends: InGrade;
      gives: {
        summary: [
          { total_teachers?: Figure }?,
          { assignments_total?: Figure; assignments_total_graded?: Figure }?,
        ];
      };
    };
    subjectwise_summary: {
      sends: InGrade & { subject: string };
      gives: {
        /**
         * The first place holds averages over classes, the second the work done; both may be
         * missing.
         */
        summary: [
          { avg_lesson_completion?: Figure; lesson_avg_accuracy?: Figure; total_classes?: Figure }?,
          {
            assessments_attempted?: Figure;
            attempted_qs?: Figure;
            videos_watched?: Figure;
            games_played?: Figure;
            time_spent_in_seconds?: Figure;
          }?,
        ];
      };
    };
    principal_subject_summary: {
      sends: Renamed & { subject: string };
      gives: {
        summary: {
          lesson_completions?: Figure;
          avg_accuracy_lessons?: Figure;
          total_learners?: Figure;
        };
      };
    };
  }
}

export async function getDashboardSubjectPerformance(fields: InGrade) {
  const data = await ask("dashboard_subject_performance", fields);
  // Without an answer the result of ask is passed on, while an answer without a report becomes an
  // empty list. Callers can thus tell "no answer" from "no subjects".
  return (
    data &&
    (data.report ?? []).map(({ subject, avg_accuracy_lessons, lesson_completions }) => ({
      subject,
      score: avg_accuracy_lessons,
      completion: lesson_completions,
    }))
  );
}

/** Rings take numbers, or nothing where there is no result. */
export async function getDashboardPerformanceSummary(
  fields: Sent<"dashboard_performance_summary">,
  areRings = false,
): Promise<StatCard[] | undefined> {
  const data = await ask("dashboard_performance_summary", fields);
  // The empty list keeps the destructuring from throwing when there is no answer or no summary.
  // All three names are then undefined, and the optional chaining below carries that into the
  // cards.
  const [lessons, assignments, attendance] = data?.summary ?? [];
  // An average of 72.456 stays that number for a ring, but becomes "72.5%" on a card. A missing
  // value stays undefined for a ring and reads "N/A" on a card.
  const card = (title: TextKey, value: Figure) =>
    areRings ? { title, value } : percent(title, value);
  // The attendance mode that was sent also decides the number of cards. With mode 1 there are
  // four, attendance standing third; with mode 0 there are three, even if the answer holds an
  // attendance average.
  return (
    data && [
      card("lesson_completion", lessons?.lessons_completions),
      card("lesson_score", lessons?.lessons_avg_accuracy),
      ...(fields.attendance_mode > 0 ? [card("attendance", attendance?.attendance_avg)] : []),
      card("assignment_score", assignments?.avg_assignment_accuracy),
    ]
  );
}

export async function getDashboardAssignmentStats(
  fields: InGrade,
): Promise<StatCard[] | undefined> {
  const data = await ask("dashboard_assignment_stats", fields);
  // Only the first row is read. An empty or missing report leaves the row undefined, and all three
  // cards are still made.
  const row = data?.report?.[0];
  return (
    data && [
      withIcon("ri-draft-line", "red", count("assignment_given", row?.assignments_total)),
      withIcon(
        "ri-login-circle-line",
        "blue",
        percent("turned_in_assignments", row?.avg_assignments_turnedin),
      ),
      withIcon(
        "ri-team-fill",
        "yellow",
        percent("assignments_graded", row?.assignments_total_completed),
      ),
    ]
  );
}

export async function getDashboardPerformanceTrend(fields: InGrade) {
  const data = await ask("dashboard_performance_trend", fields);
  // The same fields that were asked with go along to overTime, so the trend is laid out for the
  // period it was fetched for.
  return data && overTime(data, fields);
}

/** Where learners are called teachers. */
export async function getPrincipalDashboardSummary(
  fields: InGrade,
): Promise<StatCard[] | undefined> {
  // "as const" keeps the flag's type at the literal 1, which the operation demands; a plain number
  // would not fit. Standing after the spread, the flag also wins over one in the fields.
  const asked = { ...fields, is_nomenclature: 1 } as const;
  const data = await ask("principal_dashboard_summary", asked);
  // Here the summary is a single record, not a tuple, so the fallback is an empty object;
  // destructuring undefined would throw.
  const { lessons_avg_accuracy, lessons_completions, time_spent_in_seconds } = data?.summary ?? {};
  // The mark is_average comes after each spread, so it overrides one that percent may have set.
  // Time has no percent sign and is converted from seconds to minutes, with "N/A" given as the
  // text for a missing value.
  return (
    data && [
      { ...percent("avg_lesson_score", lessons_avg_accuracy), is_average: false },
      { ...percent("avg_lesson_completion", lessons_completions), is_average: false },
      {
        title: "total_time_spent",
        value: convertSecondsToMinutes(time_spent_in_seconds, "N/A"),
        is_average: false,
      },
    ]
  );
}

export async function myTeachersSummary(fields: InGrade): Promise<StatCard[] | undefined> {
  const data = await ask("myteachers_summary", fields);
  // Teachers are counted in the first entry and assignments in the second. If only one of them
  // comes, the cards of the other show "N/A".
  const [people, assignments] = data?.summary ?? [];
  return (
    data && [
      withIcon("ri-presentation-fill", "green", count("total_teachers", people?.total_teachers)),
      withIcon("ri-draft-line", "red", count("assignment_given", assignments?.assignments_total)),
      withIcon(
        "ri-login-circle-line",
        "blue",
        percent("assignments_graded", assignments?.assignments_total_graded),
      ),
    ]
  );
}

/**
 * Two groups of cards, shared by both subject functions so that their results can be shown alike;
 * counts may be empty.
 */
type SubjectSummary = { averages: StatCard[]; counts: StatCard[] };

export async function subjectWiseSummary(
  fields: Sent<"subjectwise_summary">,
): Promise<SubjectSummary | undefined> {
  const data = await ask("subjectwise_summary", fields);
  const [classes, work] = data?.summary ?? [];
  // Despite its name, the group of averages also takes two plain counts, and it draws on both
  // entries of the summary. The other group comes wholly from the work done, with its time passed
  // through verifyTimeInSeconds first.
  return (
    data && {
      averages: [
        percent("lesson_completion", classes?.avg_lesson_completion),
        percent("lesson_score", classes?.lesson_avg_accuracy),
        count("assessments", work?.assessments_attempted),
        count("total_classes", classes?.total_classes),
      ],
      counts: activityCards({
        questions: work?.attempted_qs,
        videos: work?.videos_watched,
        games: work?.games_played,
        time: verifyTimeInSeconds(work?.time_spent_in_seconds),
      }),
    }
  );
}

/**
 * Unlike subjectWiseSummary, this takes a period and a subject but no grade, and its answer has no
 * activity figures. The counts are therefore an empty list, which keeps the shape the same.
 */
export async function principalSubjectSummary(
  fields: Period & { subject: string },
): Promise<SubjectSummary | undefined> {
  const asked = { ...fields, is_nomenclature: 1 } as const;
  const data = await ask("principal_subject_summary", asked);
  const { lesson_completions, avg_accuracy_lessons, total_learners } = data?.summary ?? {};
  return (
    data && {
      averages: [
        percent("lesson_completion", lesson_completions),
        percent("lesson_score", avg_accuracy_lessons),
        // The learners are those who are called teachers.
        count("total_teachers", total_learners),
      ],
      counts: [],
    }
  );
}
