/** An assignment that is a module of a lesson, as the content service stores it. */

type AssignmentFile = { name?: string; path: string; linkType?: number };

type RubricLevel = { title: string; score: number; description: string };
export type Criterion = { id?: number; title: string; total_points: number; levels: RubricLevel[] };
export type Rubric = {
  title: string;
  total_points: number;
  total_criterion: number;
  /** JSON text around the criteria. */
  criterion_json: string;
};

export type Assignment = {
  title?: string;
  /** Formatted text. */
  description?: string;
  files?: AssignmentFile[];
  rubric_data?: Rubric;
};

function read<Value>(text: string | undefined): Value | undefined {
  try {
    return JSON.parse(text ?? "null") ?? undefined;
  } catch {
    return undefined;
  }
}

/** Nothing for a damaged record. */
export const readAssignment = (text: string | undefined) => read<Assignment>(text);

/** Nothing when the rubric has none or they cannot be read. */
export function readCriteria(rubric: Rubric | undefined): Criterion[] | undefined {
  const content = read<{ rubricData?: { criterion?: Criterion[] } }>(rubric?.criterion_json);
  return content && (content.rubricData?.criterion ?? []);
}
