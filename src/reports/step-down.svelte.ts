import { currentStep, stepDown, stepUp } from "../core/step-down";

/** One row of a report's list in the place of the list, such as one learner's attempts. */
export class StepDown<Value> {
  value = $state.raw<Value>();

  /** `returned` is what a link from further down leads back to. */
  constructor(returned?: Value) {
    const follow = () => (this.value = currentStep() as Value | undefined);
    follow();
    this.value = returned ?? this.value;
    $effect(() => {
      addEventListener("popstate", follow);
      return () => removeEventListener("popstate", follow);
    });
  }

  open(value: Value): void {
    stepDown(value);
    this.value = value;
  }

  close(): void {
    this.value = undefined;
    void stepUp();
  }
}
