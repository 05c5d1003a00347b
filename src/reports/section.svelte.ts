import { latest } from "../core/values/latest";

/**
 * A part of a report page that loads by itself: only what was asked for last counts, and a part that
 * failed leaves the others alone. Loaders resolve with nothing after a failure, which they told.
 */
export class Section<Params extends unknown[], Value> {
  /** Nothing while it loads and after a failure: its place is then held by placeholders. */
  value = $state.raw<Value>();
  #newest;

  constructor(load: (...params: Params) => Promise<Value | undefined>) {
    this.#newest = latest(async (...params: Params) => ({ value: await load(...params) }));
  }

  async load(...params: Params): Promise<void> {
    // Old figures must not stand under the name of what was chosen since.
    this.value = undefined;
    const reply = await this.#newest(...params);
    if (reply) this.value = reply.value;
  }
}
