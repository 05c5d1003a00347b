import { EnumAssignmentStatus, EnumAssignmentType } from "../../core/enums";
import { getLang, type TextKey } from "../../core/language";
import type { Id, ModuleRecord, UserSession } from "../../core/records";
import { readList } from "../../core/values/lists";
import { type Figure, toFixedTwoDecimalPlace } from "../../core/values/numbers";
import { localMoment } from "../../core/values/time";
import { type Grade, gradeLine } from "../posts";
import { readRubricEntries, rubricMark } from "../rubric";

/** One assignment as a learner has it. All dates are UTC. */
export type LearnerAssignmentRecord = {
  /** By this the posts name the assignment, by `id` the rubric's grades. */
  assignment_id: Id;
  id: Id;
  /** The teacher who wrote it, to whom the learner writes. */
  author_id: Id;
  user_id: Id;
  class_id?: Id;
  assignment_title: string;
  assignment_description?: string | null;
  /** One of `EnumAssignmentType`. */
  assignment_type: number;
  /** One of `EnumAssignmentStatus`. */
  assignment_status: number;
  start_date?: string | null;
  due_date?: string | null;
  submitted_on?: string | null;
  completed_on?: string | null;
  earned_score?: Figure;
  total_score?: Figure;
  /** JSON text of the attached modules. */
  assignment_json_data?: string | null;
  /** JSON texts of the rubric and of the learner's grades in it. */
  rubric_json_data?: string | null;
  rubric_earned_score?: string | null;
  full_name?: string;
  profile_image?: string | null;
  scored_by_name?: string | null;
  scored_by_profile_image?: string | null;
};

declare module "../../core/server/api" {
  interface Operations {
    learner_assignments_detail: {
      sends: { assignment_id: Id; is_custom: boolean };
      /** One row, or none for an unknown assignment. */
      gives: LearnerAssignmentRecord[];
    };
  }
}

const { AUTO_GRADED, UNGRADED } = EnumAssignmentType;
const { NOT_SUBMITTED, SUBMITTED, COMPLETED } = EnumAssignmentStatus;

export const isCompleted = ({ assignment_status }: LearnerAssignmentRecord) =>
  assignment_status === COMPLETED;

/** The modules that can be played; an assignment among them only holds the files beside it. */
export const modulesOf = ({ assignment_json_data }: LearnerAssignmentRecord): ModuleRecord[] =>
  readList<ModuleRecord>(assignment_json_data).filter(
    ({ content_type }) => content_type !== "assignment",
  );

/** The teacher's mark, or that of the rubric by which the work was graded. */
function markOf({ earned_score, rubric_earned_score }: LearnerAssignmentRecord): Figure {
  return rubricMark(readRubricEntries(rubric_earned_score)) || earned_score;
}

/** When it was given, graded or handed in, or has to be: "Submission due on tomorrow, 11:59 PM". */
export function learnerDateLine(record: LearnerAssignmentRecord): string {
  const { assignment_type, assignment_status, start_date, due_date } = record;
  const [label, moment]: [TextKey, string | null | undefined] =
    assignment_type === UNGRADED
      ? ["assigned_on", start_date]
      : assignment_status === COMPLETED
        ? ["graded_on", record.completed_on || due_date]
        : assignment_status === SUBMITTED
          ? ["submitted_on", record.submitted_on]
          : ["submission_due_on", due_date];
  if (!moment) return "";
  return `${getLang(label)} ${localMoment(moment, "default_small")}`;
}

/** The mark, or how far the work is; empty where there is nothing to say. */
export function learnerGradeBadge(record: LearnerAssignmentRecord): string {
  const { assignment_type, assignment_status, total_score } = record;
  if (assignment_type === UNGRADED) return "";
  if (assignment_type === AUTO_GRADED) {
    if (!isCompleted(record)) return getLang("no_grade") ?? "";
    return `${toFixedTwoDecimalPlace(markOf(record), 2)}/${total_score}`;
  }
  if (isCompleted(record)) return `${markOf(record) ?? 0}/${total_score}`;
  if (assignment_status === SUBMITTED) return getLang("submitted") ?? "";
  return assignment_status === NOT_SUBMITTED ? (getLang("unsubmitted") ?? "") : "";
}

/** Who has given the work back, with which mark; nothing before that. */
export function gradeOf(record: LearnerAssignmentRecord, user: UserSession): Grade | undefined {
  if (!isCompleted(record)) return;
  const isAutoGraded = record.assignment_type === AUTO_GRADED;
  return {
    full_name: (isAutoGraded ? user.full_name : record.scored_by_name || record.full_name) ?? "",
    profile_image: isAutoGraded
      ? user.profile_image
      : record.scored_by_profile_image || record.profile_image,
    posted_on: record.completed_on || record.due_date || "",
    line: gradeLine(isAutoGraded, markOf(record), record.total_score),
  };
}
