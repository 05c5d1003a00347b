import { derived, fromStore, get } from "svelte/store";
import { type GradeOption, getClassGrades } from "../classes/home/class-grades";
import { gradesStore, temporaryUserStore, userStore } from "../core/stores";

/** The school or campus that is looked at: the one of a sign-in link, else one's own. */
export const schoolId = derived(
  [userStore, temporaryUserStore],
  ([user, opened]) => opened?.institution_id || user?.institution_id,
);

/** In place of a grade. */
export const ALL_GRADES = "-1";

/** The grades of the school. Until they come, those that the page before had found. */
export class SchoolGrades {
  /** Nothing while they load for the first time. */
  options = $state.raw<GradeOption[]>();

  constructor() {
    const known = get(gradesStore) as GradeOption[] | null;
    if (known?.length) this.options = known;
    // A refreshed token also changes the user's record, but no school.
    const school = fromStore(schoolId);
    $effect(() => {
      if (school.current) void this.#load(school.current);
    });
  }

  async #load(school: string | number): Promise<void> {
    const grades = await getClassGrades(school).catch(() => []);
    if (!grades.length && this.options) return;
    this.options = grades;
    gradesStore.set(grades);
  }
}
