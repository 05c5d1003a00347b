import { get } from "svelte/store";
import type { AssignmentModuleEntry, AssignmentRecord, Id } from "../core/records";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { routerStore, updateRouterStore, updateUserStore } from "../core/stores";

/** Assignments as teachers make, change and delete them. */

type Written = {
  title: string;
  description: string;
  /** UTC. */
  start_date: string;
  due_date: string;
  total_score: number;
};

export type NewAssignment = Written & {
  /** Joined by commas. */
  class_ids: string;
  cms_content_ids: string;
  /** Without it everybody in the classes has the assignment. */
  user_ids?: string;
  assignment_type: number;
  allowed_attempts: number;
  is_custom: boolean;
  json_data: AssignmentModuleEntry[];
  /** What the rubric's `criterion_json` says; an empty record without a rubric. */
  rubric_data: object;
};

declare module "../core/server/api" {
  interface Operations {
    /** One row, or none for an unknown assignment. */
    teacher_assignments_detail: { sends: { assignment_id: Id }; gives: AssignmentRecord[] };
    create_assignment: { sends: NewAssignment; gives: unknown };
    update_assignment: { sends: Written & { assignment_id: Id }; gives: unknown };
    delete_assignment: { sends: { assignment_id: Id }; gives: unknown };
  }
}

/**
 * Opens the form with what an assignment says: to change it, or to make another one like it. Only
 * the page of the assignment leads there, and the form leads back to it.
 */
export function openAssignmentForm(
  assignmentDetails: AssignmentRecord,
  page: "TEACHER_ASSIGNMENT_EDIT" | "TEACHER_ASSIGNMENT_CREATE",
): void {
  updateUserStore({ duplicateAssignmentData: { assignmentDetails } });
  updateRouterStore({
    previous_url: get(routerStore).back_url,
    back_url: Enum_Routs.TEACHER_ASSIGNMENT_DETAILS.link,
  });
  navigate(Enum_Routs[page].link);
}
