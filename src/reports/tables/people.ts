import type { Id } from "../../core/records";
import { ask } from "../../core/server/ask";
import type { Period } from "../ranges";
import type { ReportPage } from "../report-list.svelte";
import type { LearnerRow, TeacherRow } from "./rows";

/** The people of a school, each with their results. */

/** `grade` is "-1" for all of them. */
export type InGrade = Period & { grade: string };
type Asked = InGrade & { name: string; page: number; sort_by: string };

declare module "../../core/server/api" {
  interface Operations {
    principal_mysudents: {
      sends: Asked;
      gives: { report: LearnerRow[]; total_pages: number };
    };
    /** For institutions that call their learners teachers, and for teachers. */
    principal_students_performance: {
      sends: Asked & { is_nomenclature: 1; subject: string; class_id?: Id };
      gives: { report: LearnerRow[]; total_pages: number };
    };
    myteachers_performance: {
      sends: Asked & { order: "desc" };
      gives: { summary: TeacherRow[]; total_pages: number };
    };
  }
}

type People<Row> = Promise<ReportPage<Row> | undefined>;

export async function getPrincipalMyStudents(fields: Asked): People<LearnerRow> {
  const data = await ask("principal_mysudents", fields);
  return data && { rows: data.report ?? [], total_pages: data.total_pages ?? 1 };
}

export async function principalStudentsPerformance(
  fields: Asked & { subject?: string; class_id?: Id },
): People<LearnerRow> {
  const asked = { subject: "", ...fields, is_nomenclature: 1 } as const;
  const data = await ask("principal_students_performance", asked);
  return data && { rows: data.report ?? [], total_pages: data.total_pages ?? 1 };
}

export async function myTeachersPerformance(fields: Asked): People<TeacherRow> {
  const data = await ask("myteachers_performance", { ...fields, order: "desc" });
  return data && { rows: data.summary ?? [], total_pages: data.total_pages ?? 1 };
}
