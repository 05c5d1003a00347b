import type { Id } from "../../core/records";
import { asPercent, checkIfNull } from "../../core/values/numbers";
import {
  assignmentColumns as learnerColumns,
  type AssignmentReportRow,
  getAssignmentsReport,
} from "../../reports/learner-report";
import type { Period } from "../../reports/ranges";
import type { Column } from "../../reports/PerformanceTable.svelte";
import type { ReportPage } from "../../reports/report-list.svelte";
import { assignmentColumns as teacherColumns, getClassAssignments } from "../class-assignments";

/** The assignments of a class: teachers read who handed in, learners how they did. */

export type ReportRow = { id: Id; assignment_id?: Id; title: string; subject?: string };

type AssignmentReport = {
  columns: Column<ReportRow>[];
  /** `subject` is that of the class. */
  load(
    fields: Period & { class_id: Id; page: number },
    subject?: string,
  ): Promise<ReportPage<ReportRow> | undefined>;
};

const titleColumn: Column<ReportRow> = {
  title: "assignment_progress",
  value: ({ title }) => title,
  subject: ({ subject }) => subject,
};

/** Work that nobody has marked yet is not worth 0. */
function markOf({ earned_score }: AssignmentReportRow) {
  const mark = checkIfNull(earned_score, "-");
  return Number(mark) ? asPercent(mark) : mark;
}

const teacherReport = {
  columns: [titleColumn, ...teacherColumns.slice(1)],
  load: getClassAssignments,
};
const learnerReport = {
  columns: learnerColumns.map((column) =>
    column.title === "score_in_percent" ? { ...column, value: markOf } : column,
  ),
  load: getAssignmentsReport,
};

export const assignmentReport = (isTeacher: boolean) =>
  (isTeacher ? teacherReport : learnerReport) as AssignmentReport;
