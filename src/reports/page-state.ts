import { tick } from "svelte";
import { get } from "svelte/store";
import { pageStateStore } from "../core/stores";

/** How a report is found again when one comes back from what one of its rows opened. */

type Kept = { page?: string; scrollValue?: number; state?: unknown };

/** Called just before the page is left. */
export function keepPageState(state: unknown): void {
  pageStateStore.set({ page: location.pathname, scrollValue: scrollY, state } satisfies Kept);
}

/** What this page kept, once; scrolls to the old place as soon as the page is there again. */
export function takePageState<State>(): State | undefined {
  const { page, scrollValue, state }: Kept = get(pageStateStore) ?? {};
  // Other pages keep other things in the same place.
  if (page !== location.pathname) return;
  pageStateStore.set({});
  void tick().then(() => scrollTo({ top: scrollValue, behavior: "instant" }));
  return state as State;
}
