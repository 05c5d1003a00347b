/*
 * Asks for the figures of a network or a region and shapes them into cards and rows. The table
 * `operations` holds the same set of questions for both roles, and the exported functions pick the
 * entry of the given head, so callers need not know which operation is sent. The network's overall
 * figures are asked by month alone, while a region's head also sends the region. The functions
 * that shape an answer pass on undefined when none came, and fill in for a missing result.
 */
import { EnumRoles } from "../../core/enums";
import type { Id } from "../../core/records";
import { convertSecondsToTime } from "../../core/values/durations";
import type { Figure } from "../../core/values/numbers";
import { ask, askForPage } from "../../core/server/ask";
import type { StatCard } from "../../reports/StatCards.svelte";
import { activityCards, count, percent } from "../cards";
import type { SchoolRow } from "../../reports/tables/rows";
import type { AskedRows } from "../../reports/tables/table-report.svelte";

/** What the heads of a network and of its regions read of their schools. */

/** Both are 0 for all months. */
type Month = { month: number; year: number };
/** The network's head has all regions with 0. */
export type InRegion = Month & { school_family_region_id: Id };
/** `city` holds names joined by commas; the empty text stands for all. */
export type InCities = InRegion & { city: string };

/**
 * All are optional, so whoever reads them must cope with a missing figure; the cards do.
 */
type Averages = {
  avg_lessons_completions?: Figure;
  avg_lessons_score?: Figure;
  assessments_attempted?: Figure;
  total_schools?: Figure;
};
type Summary = Averages & { total_students?: Figure; total_teachers?: Figure };
/**
 * A month can have a row without a score. `monthSeries` turns that null into 0, just like a month
 * without a row.
 */
export type MonthScore = {
  summary_month: number;
  summary_year: number;
  avg_lessons_score: number | null;
};
type SubjectRow = Averages & {
  subject: string;
  attempted_questions?: Figure;
  watched_videos?: Figure;
  games_played?: Figure;
  time_spent_in_seconds?: Figure;
};
type Rows = { result: SchoolRow[]; total_pages: number };

declare module "../../core/server/api" {
  interface Operations {
    networkhead_dashboard_performance_summary: { sends: Month; gives: { result: Summary } };
    regionhead_dashboard_performance_summary: { sends: InRegion; gives: { result: Summary } };
    network_dashboard_performance_trend: { sends: Month; gives: { result: MonthScore[] } };
    regionhead_dashboard_performance_trend: { sends: InRegion; gives: { result: MonthScore[] } };
    network_dashboard_subject_performance: { sends: Month; gives: { result: SubjectRow[] } };
    /** Of all subjects, or of one. */
    regionhead_dashboard_subject_performance: {
      sends: InRegion & { subject: string };
      gives: { result: SubjectRow[] };
    };
    networkhead_dashboard_performance_report: {
      sends: InCities & AskedRows;
      gives: Rows;
    };
    regionhead_schools_performance: { sends: InCities & AskedRows; gives: Rows };
    network_subjectwise_summary: {
      sends: Month & { subject: string };
      gives: { result: SubjectRow[] };
    };
    network_subjectwise_grades_report: {
      sends: Month & Record<"city" | "region" | "subject" | "name" | "sort_by", string>;
      gives: { result: SchoolRow[] };
    };
    regionhead_subjectwise_grades_report: {
      sends: InCities & AskedRows & { subject: string };
      gives: { result: SchoolRow[] };
    };
  }
}

/**
 * Drops the region from the scope. TypeScript would let a wider object through, so without this
 * the extra field would be sent: year 2024, month 3 and region 21 become year 2024 and month 3.
 */
const monthOf = ({ month, year }: Month): Month => ({ month, year });

/** The same questions, as the two heads ask them. */
const operations = {
  [EnumRoles.NETWORK_HEAD]: {
    summary: (scope: InRegion) => ask("networkhead_dashboard_performance_summary", monthOf(scope)),
    trend: (scope: InRegion) => ask("network_dashboard_performance_trend", monthOf(scope)),
    subjects: (scope: InRegion) => ask("network_dashboard_subject_performance", monthOf(scope)),
    // Unlike the summaries above, the lists of schools get the whole scope, so a chosen region or
    // city narrows them even for the network's head.
    schools: (scope: InCities, asked: AskedRows) =>
      askForPage("networkhead_dashboard_performance_report", { ...scope, ...asked }),
    subject: (scope: InRegion, subject: string) =>
      ask("network_subjectwise_summary", { ...monthOf(scope), subject }),
    // This operation names its fields differently: the region goes as text under `region`, and of
    // `asked` only the name and the order are sent.
    subjectSchools: (scope: InCities, subject: string, { name, sort_by }: AskedRows) => {
      const region = String(scope.school_family_region_id);
      const fields = { ...monthOf(scope), city: scope.city, region, subject, name, sort_by };
      return ask("network_subjectwise_grades_report", fields);
    },
  },
  [EnumRoles.REGION_HEAD]: {
    summary: (scope: InRegion) => ask("regionhead_dashboard_performance_summary", scope),
    trend: (scope: InRegion) => ask("regionhead_dashboard_performance_trend", scope),
    // The operation is shared with `subject` below, and its type demands the field, so it is sent
    // even when no single subject is meant.
    subjects: (scope: InRegion) =>
      ask("regionhead_dashboard_subject_performance", { ...scope, subject: "" }),
    schools: (scope: InCities, asked: AskedRows) =>
      askForPage("regionhead_schools_performance", { ...scope, ...asked }),
    subject: (scope: InRegion, subject: string) =>
      ask("regionhead_dashboard_subject_performance", { ...scope, subject }),
    // Here the whole of `scope` and `asked` goes along, in contrast to the entry of the network's
    // head.
    subjectSchools: (scope: InCities, subject: string, asked: AskedRows) =>
      ask("regionhead_subjectwise_grades_report", { ...scope, ...asked, subject }),
  },
};
/**
 * Taken from the keys of the table, so a role added there becomes a valid head. It then needs all
 * of the questions, as the functions below index the table by role.
 */
export type Head = keyof typeof operations;

const withPicture = (icon: string, card: StatCard): StatCard => ({ ...card, icon });

/** How large the network or the region is. */
export async function getSize(
  head: Head,
  scope: InRegion,
  isRenamed: boolean,
): Promise<StatCard[] | undefined> {
  // The same question as in `getAverages`, of which other fields are read here.
  const data = await operations[head].summary(scope);
  // Comes before the check for data, so it has to bear undefined as well as an answer without a
  // result.
  const { total_schools, total_students, total_teachers } = data?.result ?? {};
  if (!data) return;
  const schools = withPicture("ri-school-line", count("total_schools", total_schools));
  // The learners are those who are called teachers.
  const learners = isRenamed ? "enrolled_teachers" : "enrolled_students";
  // When learners are called teachers there are two cards instead of three, since a second one
  // about teachers would be mistaken for the first.
  return [
    schools,
    withPicture("ri-graduation-cap-line", count(learners, total_students)),
    ...(isRenamed
      ? []
      : [withPicture("ri-presentation-line", count("total_teachers", total_teachers))]),
  ];
}

/** How its schools do. */
export async function getAverages(head: Head, scope: InRegion): Promise<StatCard[] | undefined> {
  const data = await operations[head].summary(scope);
  const summary = data?.result ?? {};
  // Without data the expression is undefined itself; with data but no result, the four cards are
  // still built, from missing figures.
  return (
    data && [
      withPicture(
        "ri-checkbox-circle-line",
        percent("lesson_completion", summary.avg_lessons_completions),
      ),
      withPicture("ri-graduation-cap-line", percent("lesson_score", summary.avg_lessons_score)),
      withPicture("ri-draft-line", count("assesments", summary.assessments_attempted)),
      withPicture("ri-school-line", count("total_schools", summary.total_schools)),
    ]
  );
}

/**
 * The rows are passed on as they came. They need not cover every month or be in order, as
 * `monthSeries` looks each one up by month and year.
 */
export async function getTrend(head: Head, scope: InRegion): Promise<MonthScore[] | undefined> {
  const data = await operations[head].trend(scope);
  return data && (data.result ?? []);
}

/**
 * Renames the fields but leaves the figures unformatted, so a score may still be null or undefined
 * for the caller.
 */
export async function getSubjects(head: Head, scope: InRegion) {
  const data = await operations[head].subjects(scope);
  return (
    data &&
    (data.result ?? []).map(({ subject, avg_lessons_score, avg_lessons_completions }) => ({
      subject,
      score: avg_lessons_score,
      completion: avg_lessons_completions,
    }))
  );
}

/**
 * Hands on what `askForPage` gives, without filling in a missing result as the functions around it
 * do.
 */
export const getSchools = (head: Head, scope: InCities, asked: AskedRows) =>
  operations[head].schools(scope, asked);

export async function getSubject(head: Head, scope: InRegion, subject: string) {
  const data = await operations[head].subject(scope, subject);
  // Both operations answer with a list even for one subject, and the first row is the one used. An
  // empty list gives an empty row, so the cards appear with their figures missing instead of the
  // page failing.
  const row: Partial<SubjectRow> = data?.result?.[0] ?? {};
  return (
    data && {
      averages: [
        percent("lesson_completion", row.avg_lessons_completions),
        percent("lesson_score", row.avg_lessons_score),
        count("assessments", row.assessments_attempted),
        count("total_schools", row.total_schools),
      ],
      counts: activityCards({
        questions: row.attempted_questions,
        videos: row.watched_videos,
        games: row.games_played,
        time: convertSecondsToTime(row.time_spent_in_seconds, "N/A"),
      }),
    }
  );
}

/**
 * The answer has no `total_pages`, unlike that of `getSchools`, so only the rows are returned.
 * Undefined still means that nothing came, an empty list that no school matches.
 */
export async function getSubjectSchools(
  head: Head,
  scope: InCities,
  subject: string,
  asked: AskedRows,
): Promise<SchoolRow[] | undefined> {
  const data = await operations[head].subjectSchools(scope, subject, asked);
  return data && (data.result ?? []);
}
