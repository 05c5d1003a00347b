import { get } from "svelte/store";
import {
  callWebAPI,
  type OperationName,
  type Operations,
  replyOf,
  type Sent,
} from "../core/server/api";
import { getLang } from "../core/language";
import type { Id } from "../core/records";
import { userStore } from "../core/stores";
import { showToast } from "../core/toast";

export type ReportRow = Record<string, unknown>;
/** Days as "YYYY-MM-DD". */
export type Period = { start_date: string; end_date: string };

declare module "../core/server/api" {
  interface Operations {
    principal_last_sync_date: {
      sends: { user_id: Id; is_teacher: 0 | 1 };
      gives: { synced_on: string };
    };
    learner_class_lesson_report: {
      sends: Period & {
        is_nomenclature: 0 | 1;
        user_id: Id;
        class_id: Id;
        sort_by: string;
        order_by: string;
        topic_name: string;
      };
      gives: { topics: ReportRow[] };
    };
    myteacher_classwise_performance: {
      sends: Period & { user_id: Id };
      gives: { report: ReportRow[] };
    };
    subjectwise_grades_report: {
      sends: Period & { grade: string; subject: string; sort_by: string };
      gives: { summary: ReportRow[] };
    };
  }
}

/** What a report says, however little; nothing after a failure, of which the user has been told. */
async function load<Name extends OperationName>(
  name: Name,
  fields: Sent<Name>,
): Promise<Partial<Operations[Name]["gives"]> | undefined> {
  const reply = await replyOf(callWebAPI<OperationName>(name, fields));
  if (!reply) return;
  if (reply.error_code <= 0) return reply.data ?? {};
  showToast(getLang("system_error"));
}

/** The UTC time of the last synchronisation, or the empty text. */
export async function getLastSyncDate(fields: Sent<"principal_last_sync_date">): Promise<string> {
  const data = await load("principal_last_sync_date", fields);
  return data?.synced_on ?? "";
}

export async function learnerClassLessonReport(fields: Sent<"learner_class_lesson_report">) {
  const data = await load("learner_class_lesson_report", fields);
  return { report: data?.topics ?? [], is_loading: false };
}

// After a failure these two go on loading: their tables then keep their placeholders.

export async function myTeacherClassPerformance(fields: Sent<"myteacher_classwise_performance">) {
  const data = await load("myteacher_classwise_performance", fields);
  return { report: data?.report ?? [], isLoading: data === undefined };
}

export async function subjectwiseGradesReport(fields: Sent<"subjectwise_grades_report">) {
  const data = await load("subjectwise_grades_report", fields);
  return { report: data?.summary ?? [], isLoading: data === undefined };
}

/** Who marks attendance: 0 nobody, 1 the class teacher, 2 every teacher. */
export const getAttendanceMode = () => get(userStore)?.attendance_mode;
