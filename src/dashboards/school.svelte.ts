import { fromStore, get } from "svelte/store";
import { type GradeOption, getClassGrades } from "../class-list/class-grades";
import type { Id } from "../core/records";
import { gradesStore } from "../core/stores";
import { schoolId } from "../reports/school";
import { Loadable } from "../ui/loadable.svelte";

/** The grades of the school. Until they come, those that the page before had found. */
export class SchoolGrades extends Loadable<[school: Id], GradeOption[]> {
  /** As selects know them, and as the server is told. */
  readonly options = $derived(
    this.value?.map((grade) => ({ ...grade, value: String(grade.value) })),
  );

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
