import type { Id, UserSession } from "../records";

type Metadata = { learner?: { grade?: Id } };

/** A session holds it as JSON text, or as the record itself right after the sign-up. */
function metadataOf({ metadata }: UserSession): Metadata {
  try {
    return (typeof metadata === "string" ? JSON.parse(metadata) : metadata) ?? {};
  } catch {
    return {};
  }
}

export const learnerGrade = (user: UserSession = {}): Id | undefined =>
  metadataOf(user).learner?.grade;

/** The session's metadata with the grade of today; whoever has none gets none. */
export function metadataWithGrade(user: UserSession, grade: string): string {
  const { learner, ...others } = metadataOf(user);
  const isChanged = learner?.grade && grade;
  return JSON.stringify({ ...others, learner: isChanged ? { ...learner, grade } : learner });
}
