import { newestById } from "../core/values/lists";
import { LoadState } from "../ui/loadable.svelte";

export type ReportPage<Row> = {
  rows: Row[];
  total_pages: number;
  /** Its number, where some were left out before it. */
  page?: number;
};

/** For lists of which only some rows are wanted: from this page on, the next one that has any of them. */
export async function findRows<Row>(
  page: number,
  load: (page: number) => Promise<ReportPage<Row> | undefined>,
  isWanted: (row: Row) => boolean,
): Promise<ReportPage<Row> | undefined> {
  const reply = await load(page);
  if (!reply) return;
  const rows = reply.rows.filter(isWanted);
  if (rows.length === 0 && page < reply.total_pages) return findRows(page + 1, load, isWanted);
  return { ...reply, rows, page };
}

/** What is known of a list, for a page that is left and found again. */
export type ListState<Row> = {
  rows?: Row[];
  page: number;
  totalPages: number;
  isOpen: boolean;
  /** As far as somebody has scrolled. */
  drawn: number;
};

/** How the rows of a later page come to those of the pages before it. */
type Join<Row> = (held: Row[], added: Row[]) => Row[];

const append = <Row>(held: Row[], added: Row[]) => [...held, ...added];
export const replace = <Row>(_held: Row[], added: Row[]) => added;

/** A row that moved to the next page meanwhile is there once, as it was told last. */
export function joinById<Row extends { id: unknown }>(held: Row[], added: Row[]): Row[] {
  return newestById([...held, ...added]);
}

type Options<Row> = {
  join?: Join<Row>;
  /** How many rows are shown before somebody asks for more. */
  firstRows?: number;
  /** Whoever asked for more sees all of the next choice's first page, too. */
  staysOpen?: boolean;
};

/** Thousands of rows at once would hold up a tablet for seconds. */
const DRAWN = 40;

const NOT_LOADED = { page: 1, totalPages: 1, isOpen: false, drawn: DRAWN };

/**
 * A report that begins with its first rows. "Show more" shows the others that are here, then asks
 * for the server's next page.
 */
export class ReportList<Row> extends LoadState {
  #state = $state.raw<ListState<Row>>(NOT_LOADED);
  #join: Join<Row>;
  #firstRows: number;
  #staysOpen: boolean;
  #load;

  readonly isThere = $derived(this.#state.rows !== undefined);
  /** Nothing while the first page loads and after its failure. */
  shown = $derived.by(() => {
    const { rows, isOpen } = this.#state;
    return isOpen ? rows : rows?.slice(0, this.#firstRows);
  });
  /** What a table draws of them; it asks for more as somebody scrolls. */
  drawn = $derived(this.shown?.slice(0, this.#state.drawn));
  hasMore = $derived(
    (this.shown?.length ?? 0) < (this.#state.rows?.length ?? 0) ||
      this.#state.page < this.#state.totalPages,
  );

  constructor(
    load: (page: number) => Promise<ReportPage<Row> | undefined>,
    { join = append, firstRows = 5, staysOpen = false }: Options<Row> = {},
  ) {
    super();
    this.#load = load;
    this.#join = join;
    this.#firstRows = firstRows;
    this.#staysOpen = staysOpen;
  }

  /** Begins anew. */
  load(): Promise<void> {
    this.#state = { ...NOT_LOADED, isOpen: this.#staysOpen && this.#state.isOpen };
    return this.#add([1]);
  }

  /** Asks again for what is here, which stays until then. */
  refresh(): Promise<void> {
    return this.#add(Array.from({ length: this.#state.page }, (_, index) => index + 1));
  }

  /** Goes back to the first page; what is here stays until that has come. */
  restart(): Promise<void> {
    return this.#add([1]);
  }

  async showMore(): Promise<void> {
    const { rows = [], page } = this.#state;
    const areAllShown = this.shown?.length === rows.length;
    this.#state = { ...this.#state, isOpen: true };
    if (areAllShown && !this.isLoading) await this.#add([page + 1]);
  }

  drawMore(): void {
    this.#state = { ...this.#state, drawn: this.#state.drawn + DRAWN };
  }

  /** A page counts as loaded only when it came. */
  async #ask(pages: number[]): Promise<ReportPage<Row>[] | undefined> {
    const replies = await Promise.all(pages.map(this.#load));
    const came = replies.filter((reply) => reply !== undefined);
    return came.length === pages.length ? came : undefined;
  }

  #add(pages: number[]): Promise<void> {
    return this.ask(
      () => this.#ask(pages),
      (replies) => {
        // Those that are here may have changed while it was on its way.
        const held = pages[0] === 1 ? [] : (this.#state.rows ?? []);
        this.#state = {
          ...this.#state,
          rows: replies.reduce((rows, reply) => this.#join(rows, reply.rows), held),
          page: replies.at(-1)!.page ?? pages.at(-1)!,
          totalPages: replies.at(-1)!.total_pages,
        };
      },
    );
  }

  get state(): ListState<Row> {
    return this.#state;
  }

  set state(kept: ListState<Row>) {
    this.#state = kept;
  }
}
