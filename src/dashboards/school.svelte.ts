import { derived, fromStore, get } from "svelte/store";
import { type GradeOption, getClassGrades } from "../classes/home/class-grades";
import type { Id } from "../core/records";
import { gradesStore, temporaryUserStore, userStore } from "../core/stores";
import { Loadable } from "../ui/loadable.svelte";

/** The school or campus that is looked at: the one of a sign-in link, else one's own. */
export const schoolId = derived(
  [userStore, temporaryUserStore],
  ([user, opened]) => opened.institution_id || user.institution_id,
);

/** In place of a grade. */
export const ALL_GRADES = "-1";

/** The grades of the school. Until they come, those that the page before had found. */
export class SchoolGrades extends Loadable<[school: Id], GradeOption[]> {
  constructor() {
    super(async (school) => {
      const grades = await getClassGrades(school);
      gradesStore.set(grades);
      return grades;
    });
    const known = get(gradesStore) as GradeOption[];
    if (known.length) this.value = known;
    // A refreshed token also changes the user's record, but no school.
    const school = fromStore(schoolId);
    $effect(() => {
      if (school.current) void this.refresh(school.current);
    });
  }
}
