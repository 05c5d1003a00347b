import { tick } from "svelte";

/** What may be scrolled: the window, or the part of it that holds the page. */
const scrollers = () => [document.documentElement, ...document.querySelectorAll("main")];

/**
 * What takes the place of a page's list without an address of its own, such as one learner's
 * attempts: the browser's way back leads to the list first, where one left it, and forward into it
 * again.
 */
export class StepDown<Value> {
  value = $state.raw<Value>();
  /** How far the list was scrolled. */
  #places: [part: Element, top: number][] = [];

  /** `returned` is what a link from further down leads back to. */
  constructor(returned?: Value) {
    this.value = returned ?? history.state?.step;
    $effect(() => {
      const follow = () => {
        this.value = history.state?.step;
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
    history.pushState({ ...history.state, step: value }, "");
    this.value = value;
    this.#scroll(scrollers().map((part) => [part, 0]));
  }

  close(): void {
    this.value = undefined;
    if (history.state?.step) history.back();
  }
}
