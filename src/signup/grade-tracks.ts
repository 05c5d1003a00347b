/*
 * Asks the server for its courses and turns their grades into options without repeats, sorted by
 * `byGrade`.
 */
import { byGrade } from "../class-list/class-grades";
import type { Id, Option } from "../core/records";
import { ask } from "../core/server/ask";
import { getUniqueArray } from "../core/values/lists";

declare module "../core/server/api" {
  interface Operations {
    signup_grade_tracks: { sends: object; gives: { classes: { grade: Id }[] } };
  }
}

/** The grades that a new learner can choose from. */
export async function getSignupGradeTracks(): Promise<Option[] | undefined> {
  // No answer gives undefined, which callers can tell from an empty list of grades.
  const tracks = await ask("signup_grade_tracks");
  if (!tracks) return;
  const grades = (tracks.classes ?? []).map(({ grade }) => grade);
  // Only the label becomes text; the value keeps the server's type.
  return getUniqueArray(grades)
    .sort(byGrade)
    .map((grade) => ({ label: String(grade), value: grade }));
}
