import { PRINCIPAL_FILTER } from "../../core/constants";
import { getPersistedFilter } from "../../core/filters";
import { type ChosenRange, keepFilter, keptRange } from "../../reports/ranges";
import { ALL_GRADES } from "../../reports/school";
import { SchoolGrades } from "../school.svelte";
import type { InGrade } from "../../reports/tables/people";

/** The grade and the period that a principal has chosen; they hold on all pages about the school. */
export class SchoolFilter {
  /** None in a school without classes. */
  readonly grades = new SchoolGrades();
  #grade = $state(
    (getPersistedFilter<{ selectedGrade?: string }>(PRINCIPAL_FILTER) || {}).selectedGrade,
  );
  #range = $derived(keptRange(PRINCIPAL_FILTER));

  grade = $derived.by(() => {
    // One that this school lacks was chosen in another.
    const isThere = this.grades.options?.some(({ value }) => value === this.#grade) ?? true;
    return (isThere && this.#grade) || ALL_GRADES;
  });
  fields = $derived<InGrade>({
    start_date: this.#range.start_date,
    end_date: this.#range.end_date,
    grade: this.grade,
  });

  get range(): ChosenRange {
    return this.#range;
  }
  set range(range: ChosenRange) {
    this.#range = range;
    keepFilter(PRINCIPAL_FILTER, range);
  }

  choose(grade: string): void {
    this.#grade = grade;
    keepFilter(PRINCIPAL_FILTER, { selectedGrade: grade });
  }
}
