import { callWebAPI, dataOf } from "../core/server/api";
import { getLang } from "../core/language";
import type { Id } from "../core/records";
import { showToast } from "../core/toast";

declare module "../core/server/api" {
  interface Operations {
    signup_grade_tracks: { sends: object; gives: { classes: { grade: Id }[] } };
  }
}

/** The grades that a new learner can choose from; none, and a message, when they do not come. */
export async function getSignupGradeTracks(): Promise<{ grade: Id }[]> {
  const tracks = await dataOf(callWebAPI("signup_grade_tracks"));
  if (!tracks) showToast(getLang("system_error"));
  return tracks?.classes ?? [];
}
