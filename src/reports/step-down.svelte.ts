/**
 * What takes the place of a page's list without an address of its own, such as one learner's
 * attempts: the browser's way back leads to the list first, and forward into it again.
 */
export class StepDown<Value> {
  value = $state.raw<Value>();

  /** `returned` is what a link from further down leads back to. */
  constructor(returned?: Value) {
    this.value = returned ?? history.state?.step;
    $effect(() => {
      const follow = () => (this.value = history.state?.step);
      addEventListener("popstate", follow);
      return () => removeEventListener("popstate", follow);
    });
  }

  open(value: Value): void {
    history.pushState({ ...history.state, step: value }, "");
    this.value = value;
  }

  close(): void {
    this.value = undefined;
    if (history.state?.step) history.back();
  }
}
