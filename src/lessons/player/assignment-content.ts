/** An assignment that is a module of a lesson, as the content service stores it. */

type AssignmentFile = { name?: string; path: string; linkType?: number };

type Rubric = {
  title: string;
  total_points: number;
  total_criterion: number;
  criterion_json: string;
};

export type Assignment = {
  title?: string;
  /** Formatted text. */
  description?: string;
  files?: AssignmentFile[];
  rubric_data?: Rubric;
};

/** Nothing for a damaged record. */
export function readAssignment(text: string | undefined): Assignment | undefined {
  try {
    return JSON.parse(text ?? "null") ?? undefined;
  } catch {
    return undefined;
  }
}
