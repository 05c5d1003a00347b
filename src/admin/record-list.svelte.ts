import { getPersistedFilter, persistFilter, persistPagination } from "../core/filters";
import { latest } from "../core/values/latest";
import { chosenPage, type PageChoice } from "../ui/paging";

export type RecordPage<Row> = { result: Row[]; total_pages: number };

type Options<Row, Filter> = {
  load: (filter: Filter, page: number) => Promise<RecordPage<Row> | undefined>;
  /** The filter until somebody chooses one. */
  filter: Filter;
  /** Where the chosen filter and the page are kept. */
  filterKey: string;
  pageKey: string;
};

/**
 * Records that are shown a page at a time. Whoever comes back from a form finds the same page under
 * the same filter.
 */
export class RecordList<Row, Filter> {
  #options;
  #newest;

  /** Nothing until a first page has come. */
  rows = $state.raw<Row[]>();
  page = $state(1);
  total_pages = $state(1);
  isLoading = $state(false);
  hasFailed = $state(false);
  filter: Filter = $state.raw() as Filter;

  constructor(options: Options<Row, Filter>) {
    this.#options = options;
    this.#newest = latest(async (filter: Filter, page: number) => [
      await options.load(filter, page),
    ]);
    const kept = getPersistedFilter<{ detail: Filter }>(options.filterKey);
    this.filter = kept ? kept.detail : options.filter;
    this.page = (getPersistedFilter<{ page: number }>(options.pageKey) || { page: 1 }).page;
  }

  async load(page = this.page, filter = this.filter): Promise<void> {
    this.isLoading = true;
    this.hasFailed = false;
    const newest = await this.#newest(filter, page);
    if (!newest) return;
    const [reply] = newest;
    this.isLoading = false;
    // What was there stays, with its page number, when another page doesn't come.
    this.hasFailed = !reply;
    if (!reply) return;
    // Another campus may have fewer pages, and the last one may have been emptied.
    const last = Math.max(reply.total_pages, 1);
    if (page > last) return this.load(last, filter);
    this.rows = reply.result;
    this.page = page;
    this.total_pages = reply.total_pages;
  }

  /** All records, as after a change to them; the filter counts again when somebody turns a page. */
  loadAll(page = this.page): Promise<void> {
    if (page !== this.page) persistPagination("", this.#options.pageKey);
    return this.load(page, this.#options.filter);
  }

  /** Begins at the first page of what the filter leaves. */
  apply(filter: Filter): Promise<void> {
    this.filter = filter;
    persistFilter({ detail: filter }, this.#options.filterKey);
    persistPagination("", this.#options.pageKey);
    return this.load(1);
  }

  /** What was pressed in the strip of page numbers. */
  turn(choice: PageChoice): Promise<void> {
    const page = chosenPage(choice, this);
    const { total_pages } = this;
    persistPagination({ page, total_pages, limit: 1 }, this.#options.pageKey);
    return this.load(page);
  }
}
