import { tick } from "svelte";
import { currentStep, stepDown, stepUp } from "../core/step-down";

/** What may be scrolled: the window, or the part of it that holds the page. */
const scrollers = () => [document.documentElement, ...document.querySelectorAll("main")];

/**
 * One row of a report's list in the place of the list, such as one learner's attempts. The list is found
 * again where one left it.
 */
export class StepDown<Value> {
  value = $state.raw<Value>();
  /** How far the list was scrolled. */
  #places: [part: Element, top: number][] = [];

  /** `returned` is what a link from further down leads back to. */
  constructor(returned?: Value) {
    this.value = returned ?? (currentStep() as Value | undefined);
    $effect(() => {
      const follow = () => {
        this.value = currentStep() as Value | undefined;
        if (!this.value) this.#scroll(this.#places.splice(0));
      };
      addEventListener("popstate", follow);
      return () => removeEventListener("popstate", follow);
    });
  }

  #scroll(places: [Element, number][]) {
    void tick().then(() => places.forEach(([part, top]) => (part.scrollTop = top)));
  }

  open(value: Value): void {
    this.#places = scrollers().map((part) => [part, part.scrollTop]);
    stepDown(value);
    this.value = value;
    this.#scroll(scrollers().map((part) => [part, 0]));
  }

  close(): void {
    this.value = undefined;
    void stepUp();
  }
}
