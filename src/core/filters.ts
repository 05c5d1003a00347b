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

/** The place of a list: {page, total_pages, limit: 1}, or "" to forget it. */
export const persistPagination = persistFilter;
