import type { Id } from "../core/records";
import { readList } from "../core/values/lists";
import type { Figure } from "../core/values/numbers";
import { isSameId } from "../core/values/same-id";

/** Rubrics: what work is graded by, and how far a learner has come in each part of it. */

export type RubricLevel = { id?: Id; title: string; score: number; description: string };

export type RubricCriterion = {
  id?: Id;
  rubric_id?: Id;
  title: string;
  total_points: number;
  levels: RubricLevel[];
};

export type RubricCard = {
  id?: Id;
  title?: string;
  total_points?: number;
  criterion: RubricCriterion[];
};

/** What a teacher has given a learner for one criterion; nothing in it before that. */
export type RubricUserEntry = {
  user_id: Id;
  assignment_id: Id;
  rubric_id?: Id;
  criterion_id?: Id;
  EarnedCriterion_Level_id: number | null;
  EarnedScore: Figure;
  /** A UTC day. */
  rubric_criterion_graded_on: string | null;
  total_criterion_points: Figure;
};

/** The rubric that an assignment or a lesson's content stores; nothing when it has none. */
export function readRubric(text: string | null | undefined): RubricCard | undefined {
  try {
    const rubric: RubricCard | undefined = JSON.parse(text || "null")?.rubricData;
    return Array.isArray(rubric?.criterion) ? rubric : undefined;
  } catch {
    return undefined;
  }
}

export const readRubricEntries = readList<RubricUserEntry>;

const percentage = (points: Figure, total: Figure) =>
  Number(points) > 0 && Number(total) > 0 ? (Number(points) / Number(total)) * 100 : 0;

/** With two decimals; 0 while nothing is earned. What isn't graded counts as 0. */
function mean(percentages: number[]): string | 0 {
  const sum = percentages.reduce((total, value) => total + value, 0);
  return sum > 0 ? (sum / percentages.length).toFixed(2) : 0;
}

/** The mark of a learner, out of 100, for the points of all criteria. */
export const rubricMark = (entries: RubricUserEntry[]) =>
  mean(
    entries.map(({ EarnedScore, total_criterion_points }) =>
      percentage(EarnedScore, total_criterion_points),
    ),
  );

const isEntryOf = (entry: RubricUserEntry, { rubric_id, id }: RubricCriterion) =>
  isSameId(entry.rubric_id, rubric_id) && isSameId(entry.criterion_id, id);

export type GradedRubric = Omit<RubricCard, "criterion"> & {
  criterion: (RubricCriterion & { score_level?: Id })[];
  /** Out of 100. */
  rubric_score: string | 0;
  /** Every criterion has its level. */
  fully_graded: boolean;
};

/** The rubric with the levels that a learner has reached. */
export function gradeRubric(
  card: RubricCard,
  entries: RubricUserEntry[] = [],
  user_id?: Id,
): GradedRubric {
  const graded = card.criterion.map((criterion) => {
    const entry = entries.find(
      (one) => isSameId(one.user_id, user_id) && isEntryOf(one, criterion),
    );
    const score_level = Number(entry?.EarnedCriterion_Level_id) || undefined;
    const earned = score_level ? percentage(entry!.EarnedScore, criterion.total_points) : 0;
    return { criterion: { ...criterion, score_level }, earned };
  });
  return {
    ...card,
    criterion: graded.map(({ criterion }) => criterion),
    rubric_score: mean(graded.map(({ earned }) => earned)),
    fully_graded: graded.every(({ criterion }) => criterion.score_level),
  };
}

/** One entry for each criterion: what the learner was given for it, or that it was nothing yet. */
export const buildRubricState = (
  card: RubricCard,
  entries: RubricUserEntry[],
  learner: Pick<RubricUserEntry, "user_id" | "assignment_id">,
): RubricUserEntry[] =>
  card.criterion.map(
    (criterion) =>
      entries.find((entry) => isEntryOf(entry, criterion)) ?? {
        ...learner,
        rubric_id: criterion.rubric_id,
        criterion_id: criterion.id,
        EarnedCriterion_Level_id: null,
        EarnedScore: null,
        rubric_criterion_graded_on: null,
        total_criterion_points: criterion.total_points,
      },
  );

/** The entries after a criterion has been given a level, on a UTC day. */
export const selectCriterionLevel = (
  entries: RubricUserEntry[],
  criterion: RubricCriterion,
  level: RubricLevel,
  rubric_criterion_graded_on: string,
): RubricUserEntry[] =>
  entries.map((entry) =>
    isEntryOf(entry, criterion)
      ? {
          ...entry,
          EarnedCriterion_Level_id: Number(level.id),
          EarnedScore: level.score,
          rubric_criterion_graded_on,
        }
      : entry,
  );

/** The points of all criteria together. */
export const totalPoints = ({ criterion }: RubricCard) =>
  criterion.reduce((total, { total_points }) => total + Number(total_points), 0);
