import { get } from "svelte/store";
import { allDays, type AssignmentRow } from "../assignments/assignment-list";
import { loadClasses } from "../classes/list/class-list";
import { classOptions } from "../classes/list/class-options";
import { EnumAssignmentType, type LoginTypeEnum } from "../core/enums";
import type { ClassRecord, Id, LessonRecord } from "../core/records";
import { callWebAPI, dataOf } from "../core/server/api";
import { subjectsStore, userStore } from "../core/stores";
import { configStore } from "../core/tenant";
import { load, type Period } from "../reports/load";
import type { ReportPage } from "../reports/report-list.svelte";

/** What the home pages of learners and teachers ask for. */

export type VerificationStatus = {
  is_email_verified: number | boolean;
  is_phone_number_verified: number | boolean;
  login_type: (typeof LoginTypeEnum)[keyof typeof LoginTypeEnum];
};

declare module "../core/server/api" {
  interface Operations {
    /** `is_weak` is 1 for a lesson that was nearly completed. */
    learner_topic_recommendations: { sends: object; gives: { lessons: LessonRecord[] } };
    account_verification_status: { sends: object; gives: { result: VerificationStatus[] } };
    learner_stats: {
      sends: Period;
      gives: { result: { on_date: string; lessons_completed: number }[] };
    };
  }
}

/** Every selector of classes offers what the home page has found. */
export async function shareClasses(): Promise<ClassRecord[] | undefined> {
  const classes = await loadClasses();
  if (classes) subjectsStore.set({ assignments: classOptions(classes) });
  return classes;
}

/** Some institutions recommend whole topics. */
function recommendsTopics(): boolean {
  const settings = get(configStore)?.config?.[0]?.config_json;
  return Boolean(settings && JSON.parse(settings).is_topic_recommendation);
}

/** Nothing after a failure. */
export async function loadRecommendations(): Promise<LessonRecord[] | undefined> {
  const data = await dataOf(
    callWebAPI(recommendsTopics() ? "learner_topic_recommendations" : "learner_recommendations"),
  );
  return data && (data.lessons ?? []).map((row) => ({ ...row, title: row.lesson_name }));
}

export async function loadVerificationStatus(): Promise<VerificationStatus | undefined> {
  const data = await dataOf(callWebAPI("account_verification_status"));
  return data?.result?.[0];
}

/** Online classes stand in the same list, but nobody grades them. */
const isUngraded = ({ assignment_type, total_graded, total_students }: AssignmentRow) =>
  assignment_type !== EnumAssignmentType.EVENT &&
  (!Number(total_graded) || Number(total_graded) !== Number(total_students));

/** A page of a teacher's assignments, without those that are graded; 0 stands for all classes. */
export async function loadUngraded(
  class_id: Id,
  page: number,
): Promise<ReportPage<AssignmentRow> | undefined> {
  const fields = { ...allDays(get(userStore)), class_id, page };
  const data = await load("teacher_assignments", fields);
  return (
    data && { rows: (data.result ?? []).filter(isUngraded), total_pages: data.total_pages ?? 1 }
  );
}
