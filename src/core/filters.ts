import { get } from "svelte/store";
import { filterStore } from "./stores";

/** What lists remember until the sign-out: filters, ticked rows, the page they were left at. */

/** What was kept under the key, or the empty text. */
export function getPersistedFilter<Value = unknown>(key: string): Value | "" {
  const filters = get(filterStore);
  return filters && Object.hasOwn(filters, key) ? (filters[key] as Value) : "";
}

export function persistFilter(value: unknown, key: string): void {
  filterStore.update((filters) => ({ ...filters, [key]: value }));
}

/** What pages have kept of a filter that has several fields. */
export const keptFilter = <Filter>(key: string): Partial<Filter> =>
  getPersistedFilter<Partial<Filter>>(key) || {};

/** Writes a page's own fields and leaves those of the other pages. */
export function keepFilter(key: string, fields: object): void {
  persistFilter({ ...keptFilter(key), ...fields }, key);
}

/** The place of a list: {page, total_pages, limit: 1}, or "" to forget it. */
export const persistPagination = persistFilter;
