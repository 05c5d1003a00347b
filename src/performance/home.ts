import { get } from "svelte/store";
import { allDays, type AssignmentRow, loadAssignments } from "../assignments/assignment-list";
import { loadSharedClasses } from "../class-list/class-list";
import { ACTIVITY_CHART_FILTER, TEACHER_DASHBOARD_FILTER } from "../core/constants";
import { isAssignmentEnabled } from "../core/editions";
import { EnumAssignmentStatus, EnumAssignmentType, type LoginTypeEnum } from "../core/enums";
import { keptFilter } from "../core/filters";
import type { Id, LessonRecord } from "../core/records";
import { isAnsweredHere } from "../core/server/offline";
import { isMerix } from "../core/settings";
import { userStore } from "../core/stores";
import { configStore } from "../core/tenant";
import { headStart } from "../core/values/head-start";
import { lastDays, type Series } from "../reports/days";
import { ask, askForPage } from "../core/server/ask";
import type { Period } from "../reports/ranges";
import { periodOf } from "../reports/ranges";
import { findRows } from "../reports/report-list.svelte";

/**
 * What the home pages of learners and teachers ask for. The first questions of the day go out before
 * the page is drawn.
 */

const OPEN_ASSIGNMENTS = 4;

type VerificationStatus = {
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

export const shareClasses = headStart(loadSharedClasses);

/** Some institutions recommend whole topics. */
function recommendsTopics(): boolean {
  const settings = get(configStore).config[0]?.config_json;
  return Boolean(settings && JSON.parse(settings).is_topic_recommendation);
}

export const givesLearnersAssignments = () =>
  isAssignmentEnabled() && !isMerix && !get(isAnsweredHere);

/** Nothing after a failure. */
export const loadRecommendations = headStart(async (): Promise<LessonRecord[] | undefined> => {
  const data = await ask(
    recommendsTopics() ? "learner_topic_recommendations" : "learner_recommendations",
  );
  return data && (data.lessons ?? []).map((row) => ({ ...row, title: row.lesson_name }));
});

/** What a learner has to do next. */
export const loadOpenAssignments = headStart(async (): Promise<AssignmentRow[] | undefined> => {
  const rows = await loadAssignments({ ...allDays(get(userStore)), class_id: 0 });
  return rows
    ?.filter(({ assignment_status }) => assignment_status !== EnumAssignmentStatus.COMPLETED)
    .slice(0, OPEN_ASSIGNMENTS);
});

/** How many lessons a learner completed on each of the last days. */
export const loadActivity = headStart(async (range: string): Promise<Series | undefined> => {
  const data = await ask("learner_stats", periodOf(range));
  if (!data) return;
  const rows = data.result ?? [];
  const days = lastDays(Number.parseInt(range));
  return {
    labels: days.map(({ label }) => label),
    values: days.map(
      ({ date }) => rows.find(({ on_date }) => on_date.startsWith(date))?.lessons_completed ?? 0,
    ),
  };
});

/** The range that the chart showed last. */
export const lastRange = () =>
  keptFilter<{ chartValue: string }>(ACTIVITY_CHART_FILTER).chartValue ?? "7 days";

export async function loadVerificationStatus(): Promise<VerificationStatus | undefined> {
  const data = await ask("account_verification_status");
  return data?.result?.[0];
}

/** Online classes stand in the same list, but nobody grades them. */
const isUngraded = ({ assignment_type, total_graded, total_students }: AssignmentRow) =>
  assignment_type !== EnumAssignmentType.EVENT &&
  (!Number(total_graded) || Number(total_graded) !== Number(total_students));

/** A page of a teacher's assignments, without those that are graded; 0 stands for all classes. */
export const loadUngraded = headStart((class_id: Id, page: number) =>
  findRows(
    page,
    (page) => askForPage("teacher_assignments", { ...allDays(get(userStore)), class_id, page }),
    isUngraded,
  ),
);

/** The class whose work was shown last. */
export const lastClass = () => keptFilter<{ class_id: Id }>(TEACHER_DASHBOARD_FILTER).class_id ?? 0;

export function beginLearnerHome(): void {
  shareClasses.begin();
  loadRecommendations.begin();
  if (givesLearnersAssignments()) loadOpenAssignments.begin();
  loadActivity.begin(lastRange());
}

export function beginTeacherHome(): void {
  shareClasses.begin();
  if (isAssignmentEnabled()) loadUngraded.begin(lastClass(), 1);
}
