import { PRINCIPAL_FILTER } from "../../core/constants";
import { keepFilter, keptFilter } from "../../core/filters";
import { KeptRange } from "../../reports/kept-range.svelte";
import { ALL_GRADES } from "../../reports/school";
import { SchoolGrades } from "../school.svelte";
import type { InGrade } from "../../reports/tables/people";

/** The grade and the period that a principal has chosen; they hold on all pages about the school. */
export class SchoolFilter {
  /** None in a school without classes. */
  readonly grades = new SchoolGrades();
  #grade = $state(keptFilter<{ selectedGrade: string }>(PRINCIPAL_FILTER).selectedGrade);
  readonly range = new KeptRange(PRINCIPAL_FILTER);

  grade = $derived.by(() => {
    // One that this school lacks was chosen in another.
    const isThere = this.grades.options?.some(({ value }) => value === this.#grade) ?? true;
    return (isThere && this.#grade) || ALL_GRADES;
  });
  fields = $derived<InGrade>({ ...this.range.period, grade: this.grade });

  choose(grade: string): void {
    this.#grade = grade;
    keepFilter(PRINCIPAL_FILTER, { selectedGrade: grade });
  }
}
