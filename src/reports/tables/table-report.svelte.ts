import { untrack } from "svelte";
import { PRINCIPAL_FILTER } from "../../core/constants";
import { keepFilter, keptFilter } from "../../core/filters";
import { keepParts, takeParts } from "../page-state";
import { type ListState, ReportList, type ReportPage } from "../report-list.svelte";
import type { ReportRow } from "./rows";
import { currentRules, type TableKind, tableOf } from "./tables";

/** What is asked for: a page of the rows whose name holds a text, in an order. */
export type AskedRows = { page: number; name: string; sort_by: string };

type Options = {
  /** The institution calls its learners teachers. */
  isRenamed?: boolean;
  /** The chosen order is found again, like the grade and the period. */
  isOrderKept?: boolean;
  /** Whose rows these are: with the same answer, whoever comes back from one finds them as they were. */
  about?: () => unknown;
};

type Kept = { performance_sort_by?: string };

/** One of the tables with its rows, as the fields above it say. */
export class TableReport {
  readonly table;
  /** What is looked for. */
  name = $state("");
  sort_by = $state("");
  readonly list: ReportList<ReportRow>;
  /** As the rows that are here were asked for: the fields may say something else meanwhile. */
  #asked: Omit<AskedRows, "page">;
  #isOrderKept: boolean;
  #about;
  #isKept = false;

  constructor(
    readonly kind: TableKind,
    load: (asked: AskedRows) => Promise<ReportPage<ReportRow> | ReportRow[] | undefined>,
    { isRenamed, isOrderKept = false, about }: Options = {},
  ) {
    this.table = tableOf(kind, currentRules(isRenamed));
    const orders = (this.table.sortOptions ?? []).map(({ value }) => value);
    const kept = isOrderKept ? keptFilter<Kept>(PRINCIPAL_FILTER) : {};
    this.sort_by = orders.find((order) => order === kept.performance_sort_by) ?? orders[0] ?? "";
    this.#asked = { name: "", sort_by: this.sort_by };
    this.#isOrderKept = isOrderKept;

    const loadPage = async (page: number) => {
      const rows = await load({ page, ...this.#asked });
      return Array.isArray(rows) ? { rows, total_pages: 1 } : rows;
    };
    const id = kind === "schools" ? "institution_id" : "user_id";
    // Results change meanwhile: whoever fell to the next page is on the one before, too.
    const join = (held: ReportRow[], added: ReportRow[]) => [
      ...held.filter((row) => !row[id] || added.every((other) => other[id] !== row[id])),
      ...added,
    ];
    const paging = this.table.isLong ? { join } : { firstRows: Infinity };
    this.list = new ReportList(loadPage, { staysOpen: true, ...paging });
    this.#about = about;
    if (about) this.#isKept = takeParts({ rows: this }, JSON.stringify(about()));
  }

  get state() {
    return { list: this.list.state, ...this.#asked };
  }
  set state(kept: { list: ListState<ReportRow> } & Omit<AskedRows, "page">) {
    ({ name: this.name, sort_by: this.sort_by } = kept);
    this.#asked = { name: kept.name, sort_by: kept.sort_by };
    this.list.state = kept.list;
  }

  /** Called just before one of the rows is opened. */
  keep(): void {
    if (this.#about) keepParts({ rows: this }, JSON.stringify(this.#about()));
  }

  sort(order: string): void {
    if (order === this.sort_by) return;
    this.sort_by = order;
    const kept: Kept = { performance_sort_by: order };
    if (this.#isOrderKept) keepFilter(PRINCIPAL_FILTER, kept);
    this.load();
  }

  /** An effect that calls it hears of no key that is pressed in the search field. */
  load(): void {
    untrack(() => {
      const isKept = this.#isKept;
      this.#isKept = false;
      if (isKept) return void this.list.refresh();
      this.#asked = { name: this.name, sort_by: this.sort_by };
      void this.list.load();
    });
  }

  /** Asks again for the same; what is there stays until then. */
  refresh(): void {
    untrack(() => void this.list.refresh());
  }
}
