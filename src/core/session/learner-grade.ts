import type { UserSession } from "../records";

type Metadata = { learner?: { grade?: string | number } };

/** A session holds it as JSON text, or as the record itself right after the sign-up. */
export function learnerGrade(user: UserSession | undefined): string | number | undefined {
  const { metadata } = user ?? {};
  try {
    const record = typeof metadata === "string" ? JSON.parse(metadata || "{}") : metadata;
    return (record as Metadata | null)?.learner?.grade;
  } catch {
    return undefined;
  }
}
