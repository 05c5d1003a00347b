import { keepFilter } from "../core/filters";
import { type ChosenRange, keptRange, type Period } from "./ranges";

/** The period of the pages that share a filter: each goes on with what was chosen last. */
export class KeptRange {
  readonly #filter: string;
  #chosen = $derived.by(() => keptRange(this.#filter));
  /** Its days, as reports are asked for. */
  readonly period = $derived.by((): Period => {
    const { start_date, end_date } = this.#chosen;
    return { start_date, end_date };
  });

  constructor(filter: string) {
    this.#filter = filter;
  }

  get chosen(): ChosenRange {
    return this.#chosen;
  }
  set chosen(range: ChosenRange) {
    this.#chosen = range;
    keepFilter(this.#filter, range);
  }
}
