import { getLang } from "../core/language";
import type { Id } from "../core/records";
import { askForPage } from "../core/server/ask";
import { getPercentage } from "../core/values/numbers";
import { isSameId } from "../core/values/same-id";
import type { Column } from "../reports/PerformanceTable.svelte";
import type { Period } from "../reports/ranges";
import type { ReportPage } from "../reports/report-list.svelte";
import type { AssignmentRow } from "./assignment-list";

/** How far a class is with its assignments, as its teacher reads it. */

export async function getClassAssignments(
  fields: Period & { class_id: Id; page: number },
): Promise<ReportPage<AssignmentRow> | undefined> {
  const found = await askForPage("teacher_assignments", { ...fields, is_calendar_view: 0 });
  // Some servers give those of all classes.
  const isOfClass = ({ class_id }: AssignmentRow) =>
    !class_id || isSameId(class_id, fields.class_id);
  return found && { ...found, rows: found.rows.filter(isOfClass) };
}

export const assignmentColumns: Column<AssignmentRow>[] = [
  { title: "assignment_progress", value: ({ title }) => title },
  {
    title: "assigned_to",
    value: ({ total_students = 0 }) => `${total_students} ${getLang("students_small")}`,
  },
  {
    title: "turn_in",
    value: ({ total_submissions = 0, total_students }) =>
      total_students ? `${getPercentage(total_submissions, total_students)}%` : "-",
  },
];
