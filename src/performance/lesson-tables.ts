/*
 * Describes the columns of two tables as data: each has a title, a function that takes the shown
 * value from a row, and the name by which the server sorts. The students' columns depend on the
 * kind of content, while those for one learner are fixed. Sort options are made from the same
 * columns, so a title and its sort name stay together.
 */
import { getLang, type TextKey } from "../core/language";
import type { Option } from "../core/records";
import { verifyTimeInSeconds } from "../core/values/durations";
import { checkIfNull, verifyDecimalNumbers } from "../core/values/numbers";
import { verifyDateString } from "../core/values/time";
import { correctColumn, dayColumn, timeColumn } from "../reports/attempts";
import type { Column } from "../reports/PerformanceTable.svelte";
import { DOCUMENTS, type LearningObjectRow, type StudentRow } from "./lesson-report";

/** The tables of a lesson's report: who did what in it, and what one learner did. */

/** `sort_by` is what the server calls the column when it sorts by it. */
type Sortable<Row> = Column<Row> & { sort_by: string };
type StudentColumn = Sortable<StudentRow>;

const username = (row: StudentRow) => row.username;
const fullName = (row: StudentRow) => row.full_name;

/** A phone's card is about a person, not about an e-mail address. */
const NAMES: StudentColumn[] = [
  { title: "username", sort_by: "username", value: username, onCard: { value: fullName } },
  {
    title: "full_name",
    sort_by: "full_name",
    value: fullName,
    onCard: { title: "username", value: username },
  },
];
const SCORE: StudentColumn = {
  title: "average_Score",
  sort_by: "avg_accuracy",
  value: ({ avg_accuracy }) => verifyDecimalNumbers(avg_accuracy),
};
/**
 * Shows last_attempted_on, yet sorts by attempted_on unless told otherwise: the field that is read
 * and the name sent for sorting are set apart.
 */
const lastOn = (title: TextKey, sort_by = "attempted_on"): StudentColumn => ({
  title,
  sort_by,
  value: ({ last_attempted_on }) => verifyDateString(last_attempted_on),
});

/** The whole lesson has the type "lesson". */
export function studentColumns(type: string): StudentColumn[] {
  if (type === "lesson") {
    const value = ({ attempted_on }: StudentRow) => verifyDateString(attempted_on);
    // Rows of the whole lesson are read by attempted_on. The value has to come after the spread to
    // replace the one from lastOn.
    return [...NAMES, SCORE, { ...lastOn("last_attempted"), value }];
  }
  if (DOCUMENTS.includes(type)) return [...NAMES, lastOn("last_accessed")];
  if (type === "video") {
    return [
      ...NAMES,
      {
        title: "watch_time",
        sort_by: "time_spent_in_seconds",
        value: ({ time_spent_in_seconds }) => verifyTimeInSeconds(time_spent_in_seconds),
      },
      lastOn("last_watched"),
    ];
  }
  // Assessments and games end up here, as does any kind not named above. Only in this case does
  // the date sort by last_attempted_on.
  return [
    ...NAMES,
    SCORE,
    lastOn("last_attempted", "last_attempted_on"),
    {
      title: "attempts",
      sort_by: "attempts",
      value: ({ attempts }) => checkIfNull(attempts, "N/A"),
    },
  ];
}

/**
 * Must stand in learningObjectColumns as this same object: learningObjectSortOptions puts it first
 * and filters it out of the rest by identity, so a copy would be listed twice.
 */
const AVERAGE: Sortable<LearningObjectRow> = {
  title: "avg_score",
  sort_by: "avg_accuracy",
  value: ({ avg_accuracy }) => verifyDecimalNumbers(avg_accuracy, 1),
};

export const learningObjectColumns: Sortable<LearningObjectRow>[] = [
  { title: "learning_object", sort_by: "title", value: ({ title }) => title },
  { ...correctColumn, sort_by: "correct_questions" },
  AVERAGE,
  { ...timeColumn, sort_by: "time_spent_in_seconds" },
  { ...dayColumn("last_attempted"), sort_by: "attempted_on" },
  { title: "attempts", sort_by: "attempts", value: ({ attempts }) => attempts },
];

/**
 * Labels are looked up at each call, not when the columns are defined.
 */
export const getLessonReportSortOptions = <Row>(columns: Sortable<Row>[]): Option<string>[] =>
  columns.map(({ title, sort_by }) => ({ label: getLang(title), value: sort_by }));

/** What teachers and heads look for first stands first. */
export const learningObjectSortOptions = () =>
  getLessonReportSortOptions([
    AVERAGE,
    ...learningObjectColumns.filter((column) => column !== AVERAGE),
  ]);
