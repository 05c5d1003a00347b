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

  /** For a new choice: old figures must not stand under its name. */
  load(...params: Params): Promise<void> {
    this.value = undefined;
    return this.refresh(...params);
  }

  /** Asks again for the same; what is there stays until then. */
  async refresh(...params: Params): Promise<void> {
    const reply = await this.#newest(...params);
    if (reply?.value !== undefined) this.value = reply.value;
  }
}
