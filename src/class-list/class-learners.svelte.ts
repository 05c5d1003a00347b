import type { Id, Option } from "../core/records";
import { askForRows } from "../core/server/ask";
import { LoadState } from "../ui/loadable.svelte";
import { ALL, allOption } from "../ui/multiple-choice";

type ClassLearner = { user_id: Id; full_name: string };

declare module "../core/server/api" {
  interface Operations {
    class_users: { sends: { class_id: Id }; gives: ClassLearner[] };
  }
}

/** The learners of one class, of whom some or all are chosen. */
export class ClassLearners extends LoadState {
  /** `ALL`, or the chosen ids joined by commas. */
  chosen = $state("");

  #learners = $state.raw<ClassLearner[]>([]);
  readonly isThere = $derived(this.#learners.length > 0);
  readonly options = $derived<Option[]>([
    ...(this.#learners.length > 1 ? [allOption()] : []),
    ...this.#learners.map(({ user_id, full_name }) => ({ value: user_id, label: full_name })),
  ]);
  /** The chosen ids joined by commas; empty when nobody is chosen. */
  readonly user_ids = $derived(
    this.chosen === ALL ? this.#learners.map(({ user_id }) => user_id).join() : this.chosen,
  );

  /** Chooses everybody in a class; nobody without one, and until they have come. */
  load(class_id?: Id): Promise<void> {
    this.#learners = [];
    this.chosen = "";
    return this.ask(
      async () => (class_id ? askForRows("class_users", { class_id }) : []),
      (learners) => {
        this.#learners = learners;
        if (learners.length) this.chosen = learners.length > 1 ? ALL : String(learners[0].user_id);
      },
    );
  }
}
