import { get } from "svelte/store";
import { callWebAPI, replyOf, type CallParameters } from "../core/server/api";
import type { OperationName } from "../core/server/operations";
import { getLang } from "../core/language";
import type { Id } from "../core/records";
import { userStore } from "../core/stores";
import { showToast } from "../core/toast";

/** What a report says, however little; nothing after a failure, of which the user has been told. */
async function load<Data extends object>(
  operation: OperationName,
  parameters: CallParameters,
): Promise<Partial<Data> | undefined> {
  const reply = await replyOf(callWebAPI<Data | null>(operation, parameters));
  if (!reply) return;
  if (reply.error_code <= 0) return reply.data ?? {};
  showToast(getLang("system_error"));
}

export type ReportRow = Record<string, unknown>;

/** The UTC time of the last synchronisation, or the empty text. */
export async function getLastSyncDate(parameters: {
  user_id: Id;
  is_teacher: 0 | 1;
}): Promise<string> {
  const data = await load<{ synced_on: string }>("principal_last_sync_date", parameters);
  return data?.synced_on ?? "";
}

export async function learnerClassLessonReport(parameters: CallParameters) {
  const data = await load<{ topics: ReportRow[] }>("learner_class_lesson_report", parameters);
  return { report: data?.topics ?? [], is_loading: false };
}

// After a failure these two go on loading: their tables then keep their placeholders.

export async function myTeacherClassPerformance(parameters: CallParameters) {
  const data = await load<{ report: ReportRow[] }>("myteacher_classwise_performance", parameters);
  return { report: data?.report ?? [], isLoading: data === undefined };
}

export async function subjectwiseGradesReport(parameters: CallParameters) {
  const data = await load<{ summary: ReportRow[] }>("subjectwise_grades_report", parameters);
  return { report: data?.summary ?? [], isLoading: data === undefined };
}

/** Who marks attendance: 0 nobody, 1 the class teacher, 2 every teacher. */
export const getAttendanceMode = () => get(userStore)?.attendance_mode;
