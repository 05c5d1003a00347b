import { derived } from "svelte/store";
import { temporaryUserStore, userStore } from "../core/stores";

/** The school or campus that is looked at: the one of a sign-in link, else one's own. */
export const schoolId = derived(
  [userStore, temporaryUserStore],
  ([user, opened]) => opened.institution_id || user.institution_id,
);

/** In place of a grade. */
export const ALL_GRADES = "-1";
