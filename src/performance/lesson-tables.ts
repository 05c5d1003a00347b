import { getLang } from "../core/language";
import type { Option } from "../core/records";
import { convertSecondsToMinutesAndSeconds, verifyTimeInSeconds } from "../core/values/durations";
import { checkIfNull, verifyDecimalNumbers } from "../core/values/numbers";
import { formatDate, verifyDateString } from "../core/values/time";
import type { Column } from "../reports/PerformanceTable.svelte";
import type { AttemptRow } from "../reports/questions";
import { DOCUMENTS, type StudentRow } from "./lesson-report";

/** The tables of a lesson's report: who did what, and one learner's attempts. */

/** `sort_by` is what the server calls the column when it sorts by it. */
type StudentColumn = Column<StudentRow> & { sort_by: string };

const NAMES: StudentColumn[] = [
  { title: "username", sort_by: "username", value: ({ username }) => username },
  { title: "full_name", sort_by: "full_name", value: ({ full_name }) => full_name },
];
const SCORE: StudentColumn = {
  title: "average_Score",
  sort_by: "avg_accuracy",
  value: ({ avg_accuracy }) => verifyDecimalNumbers(avg_accuracy),
};
const lastOn = (title: string, sort_by = "attempted_on"): StudentColumn => ({
  title,
  sort_by,
  value: ({ last_attempted_on }) => verifyDateString(last_attempted_on),
});

/** The whole lesson has the type "lesson". */
export function studentColumns(type: string): StudentColumn[] {
  if (type === "lesson") {
    const value = ({ attempted_on }: StudentRow) => verifyDateString(attempted_on);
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

export const getLessonReportSortOptions = (type: string): Option<string>[] =>
  studentColumns(type).map(({ title, sort_by }) => ({ label: getLang(title), value: sort_by }));

export const attemptColumns: Column<AttemptRow>[] = [
  { title: "attempts", value: ({ attempt_number }) => attempt_number },
  { title: "score", value: ({ accuracy }) => verifyDecimalNumbers(accuracy) },
  {
    title: "correct",
    value: ({ correct_questions, total_questions }) => `${correct_questions}/${total_questions}`,
  },
  {
    title: "time_taken",
    value: ({ time_spent_in_seconds }) =>
      convertSecondsToMinutesAndSeconds(time_spent_in_seconds, "N/A"),
  },
  {
    title: "attempted_on",
    value: ({ attempted_on }) => (attempted_on ? formatDate(attempted_on) : "N/A"),
  },
];
