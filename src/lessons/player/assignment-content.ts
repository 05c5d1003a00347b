import type { AssignmentRubric } from "../../core/records";

/** An assignment that is a module of a lesson, as the content service stores it. */

type AssignmentFile = { name?: string; path: string; linkType?: number };

export type Assignment = {
  title?: string;
  /** Formatted text. */
  description?: string;
  files?: AssignmentFile[];
  rubric_data?: AssignmentRubric;
};

/** Nothing for a damaged record. */
export function readAssignment(text: string | undefined): Assignment | undefined {
  try {
    return JSON.parse(text ?? "null") ?? undefined;
  } catch {
    return undefined;
  }
}
