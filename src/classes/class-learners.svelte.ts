import { callWebAPI, dataOf } from "../core/server/api";
import type { Id, Option } from "../core/records";
import { latest } from "../core/values/latest";
import { ALL, allOption } from "../ui/multiple-choice";

type ClassLearner = { user_id: Id; full_name: string };

declare module "../core/server/api" {
  interface Operations {
    class_users: { sends: { class_id: Id }; gives: ClassLearner[] };
  }
}

/** The learners of one class, of whom some or all are chosen. */
export class ClassLearners {
  /** `ALL`, or the chosen ids joined by commas. */
  chosen = $state("");
  isLoading = $state(false);

  #learners = $state.raw<ClassLearner[]>([]);
  readonly options = $derived<Option[]>([
    ...(this.#learners.length > 1 ? [allOption()] : []),
    ...this.#learners.map(({ user_id, full_name }) => ({ value: user_id, label: full_name })),
  ]);
  /** The chosen ids joined by commas; empty when nobody is chosen. */
  readonly user_ids = $derived(
    this.chosen === ALL ? this.#learners.map(({ user_id }) => user_id).join() : this.chosen,
  );

  readonly #newest = latest(async (class_id?: Id) =>
    class_id ? ((await dataOf(callWebAPI("class_users", { class_id }))) ?? []) : [],
  );

  /** Chooses everybody in a class; nobody without one, and until they have come. */
  async load(class_id?: Id): Promise<void> {
    this.#learners = [];
    this.chosen = "";
    this.isLoading = class_id !== undefined;
    const learners = await this.#newest(class_id);
    if (!learners) return;
    this.isLoading = false;
    this.#learners = learners;
    if (learners.length) this.chosen = learners.length > 1 ? ALL : String(learners[0].user_id);
  }
}
