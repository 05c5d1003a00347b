/**
 * Something that a page asks for: on its way, there, or failed. Only what was asked for last counts.
 * `Loaded` shows which of them it is.
 */
export abstract class LoadState {
  isLoading = $state(false);
  /** What was asked for last did not come. What is there from before stays. */
  hasFailed = $state(false);
  /** When it last failed. */
  failedAt = 0;
  /** Something has come since it was asked for. */
  abstract readonly isThere: boolean;

  #newest = 0;
  #askAgain = () => Promise.resolve();

  /** Asks for the same again. */
  retry = (): Promise<void> => this.#askAgain();

  /** `load` resolves with nothing, or rejects, after a failure, of which the user has been told. */
  protected async ask<Reply>(
    load: () => Promise<Reply | undefined>,
    take: (reply: Reply) => void,
  ): Promise<void> {
    const mine = ++this.#newest;
    this.#askAgain = () => this.ask(load, take);
    this.isLoading = true;
    this.hasFailed = false;
    const reply = await load().catch((failure) => console.error(failure));
    if (mine !== this.#newest) return;
    this.isLoading = false;
    if (reply !== undefined) return take(reply as Reply);
    this.failedAt = Date.now();
    this.hasFailed = true;
  }
}

/** A value that loads by itself; a part that failed leaves the others of its page alone. */
export class Loadable<Params extends unknown[], Value> extends LoadState {
  /** Nothing while it loads and after a failure. */
  value = $state.raw<Value>();
  readonly isThere = $derived(this.value !== undefined);
  #load;

  constructor(load: (...params: Params) => Promise<Value | undefined>) {
    super();
    this.#load = load;
  }

  /** What a page keeps of it that is left and found again. */
  get state() {
    return this.value;
  }
  set state(kept) {
    this.value = kept;
  }

  /** For a new choice: old figures must not stand under its name. */
  load(...params: Params): Promise<void> {
    this.value = undefined;
    return this.refresh(...params);
  }

  /** Asks again for the same; what is there stays until then. */
  refresh(...params: Params): Promise<void> {
    return this.ask(
      () => this.#load(...params),
      (value) => (this.value = value),
    );
  }
}
