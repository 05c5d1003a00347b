import type { Id, Option } from "../core/records";
import { ask } from "../core/server/ask";
import { getUniqueArray } from "../core/values/lists";

declare module "../core/server/api" {
  interface Operations {
    signup_grade_tracks: { sends: object; gives: { classes: { grade: Id }[] } };
  }
}

/** Grades without a number, such as a foundation course, follow the others. */
const rank = (grade: Id) => (Number.isNaN(Number(grade)) ? Infinity : Number(grade));

/** The grades that a new learner can choose from. */
export async function getSignupGradeTracks(): Promise<Option[] | undefined> {
  const tracks = await ask("signup_grade_tracks");
  if (!tracks) return;
  const grades = (tracks.classes ?? []).map(({ grade }) => grade);
  return getUniqueArray(grades)
    .sort((first, second) => rank(first) - rank(second) || 0)
    .map((grade) => ({ label: String(grade), value: grade }));
}
