import { keptFilter, persistFilter, persistPagination } from "../core/filters";
import { getLang } from "../core/language";
import type { Id } from "../core/records";
import { isConnected } from "../core/server/offline";
import { showToast } from "../core/toast";
import { newestById } from "../core/values/lists";
import { LoadState } from "../ui/loadable.svelte";
import { chosenPage, type PageChoice } from "../ui/paging";

export type RecordPage<Row> = { result: Row[]; total_pages: number };

type Look<Row> = (page: number) => Promise<Partial<RecordPage<Row>>>;

/** How long a list is: for `send`, which looks whether an import has arrived. */
export async function lengthOf(load: Look<unknown>) {
  const { total_pages = 0 } = await load(1);
  const { result } = await load(Math.max(total_pages, 1));
  return { total_pages, onLast: result?.length };
}

/** What stands on all pages: for `send`, which looks for one of them. */
export async function everyPage<Row>(load: Look<Row>): Promise<Row[]> {
  const { result, total_pages = 1 } = await load(1);
  const numbers = Array.from({ length: Math.max(total_pages - 1, 0) }, (_, index) => index + 2);
  const others = await Promise.all(numbers.map(load));
  return [result, ...others.map((page) => page.result)].flatMap((rows) => rows ?? []);
}

type Found<Row> = { rows: Row[]; page: number; total_pages: number };

type Options<Row, Filter> = {
  /** Of a campus without any the server may tell nothing. */
  load: (filter: Filter, page: number) => Promise<Partial<RecordPage<Row>> | undefined>;
  /** The filter until somebody chooses one. */
  filter: Filter;
  /** Where the chosen filter and the page are kept. */
  filterKey: string;
  pageKey: string;
  /** Whose records these are: those of another campus begin at their first page, and all are shown. */
  institution_id?: Id;
  /** They are what an alert is about, whatever was looked for before. */
  isForAlert?: boolean;
};

/**
 * Records that are shown a page at a time. Whoever comes back from a form finds the same page under
 * the same filter.
 */
export class RecordList<Row extends { id: unknown }, Filter> extends LoadState {
  #options;

  /** Nothing until a first page has come. */
  rows = $state.raw<Row[]>();
  page = $state(1);
  total_pages = $state(1);
  filter: Filter = $state.raw() as Filter;
  readonly isThere = $derived(this.rows !== undefined);

  constructor(options: Options<Row, Filter>) {
    super();
    this.#options = options;
    this.filter = this.#kept<{ detail: Filter }>(options.filterKey).detail ?? options.filter;
    this.page = this.#kept<{ page: number }>(options.pageKey).page ?? 1;
  }

  #kept<Fields>(key: string): Partial<Fields> {
    const { institution_id, isForAlert } = this.#options;
    const kept = keptFilter<Fields & { institution_id: Id }>(key);
    return kept.institution_id === institution_id && !isForAlert ? kept : {};
  }

  #keep(fields: object, key: string): void {
    persistFilter({ ...fields, institution_id: this.#options.institution_id }, key);
  }

  /** What is there stays, with its page number, when another page doesn't come. */
  async load(page = this.page, filter = this.filter): Promise<void> {
    await this.ask(
      () => this.#look(page, filter),
      (found) => Object.assign(this, found),
    );
    this.#tellOfLostLine();
  }

  /** The list that stays doesn't tell it. */
  #tellOfLostLine(): void {
    const isUntold = this.hasFailed && this.isThere && !isConnected();
    if (isUntold) showToast(getLang("unable_to_connect"));
  }

  /**
   * The record as it is stored now: somebody else may have changed it while the list stood here. Nothing
   * when the list doesn't come, or no longer shows it: the old one would undo what has become of it.
   */
  async find(id: unknown): Promise<Row | undefined> {
    await this.retry();
    this.#tellOfLostLine();
    return this.hasFailed ? undefined : this.rows?.find((row) => row.id === id);
  }

  /** Another campus may have fewer pages, and the last one may have been emptied. */
  async #look(page: number, filter: Filter): Promise<Found<Row> | undefined> {
    const reply = await this.#options.load(filter, page);
    if (reply === undefined) return;
    const { result, total_pages } = reply;
    const last = Math.max(total_pages ?? 1, 1);
    if (page > last) return this.#look(last, filter);
    return { rows: newestById(result ?? []), page, total_pages: last };
  }

  /** All records, as after a change to them; the filter counts again when somebody turns a page. */
  loadAll(page = this.page): Promise<void> {
    if (page !== this.page) persistPagination("", this.#options.pageKey);
    return this.load(page, this.#options.filter);
  }

  /** Once a record has been deleted, the others are shown; `deletion` tells whether it was. */
  async follow(deletion: Promise<unknown>): Promise<void> {
    this.isLoading = true;
    const isDone = await deletion;
    this.isLoading = false;
    if (isDone) await this.loadAll();
  }

  /** Begins at the first page of what the filter leaves. */
  apply(filter: Filter): Promise<void> {
    this.filter = filter;
    this.#keep({ detail: filter }, this.#options.filterKey);
    persistPagination("", this.#options.pageKey);
    return this.load(1);
  }

  /** What was pressed in the strip of page numbers. */
  turn(choice: PageChoice): Promise<void> {
    const page = chosenPage(choice, this);
    const { total_pages } = this;
    this.#keep({ page, total_pages, limit: 1 }, this.#options.pageKey);
    return this.load(page);
  }
}
