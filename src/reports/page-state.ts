import { tick } from "svelte";
import { get } from "svelte/store";
import type { Id } from "../core/records";
import { pageStateStore, userStore } from "../core/stores";

/** How a report is found again when one comes back from what one of its rows opened. */

type Kept = { user_id?: Id; scrollValue?: number; state?: unknown };

/** By their addresses: from a row of one page another one is opened, and both are come back to. */
const keptPages = () => get(pageStateStore) as Record<string, Kept | undefined>;

/** Called just before the page is left. */
export function keepPageState(state: unknown): void {
  const { user_id } = get(userStore);
  const kept: Kept = { user_id, scrollValue: scrollY, state };
  pageStateStore.set({ ...keptPages(), [location.pathname]: kept });
}

/** What this page kept, once; scrolls to the old place as soon as the page is there again. */
export function takePageState<State>(): State | undefined {
  const { [location.pathname]: kept, ...others } = keptPages();
  // Whoever worked here before may have kept it.
  if (!kept || kept.user_id !== get(userStore).user_id) return;
  pageStateStore.set(others);
  void tick().then(() => scrollTo({ top: kept.scrollValue, behavior: "instant" }));
  return kept.state as State;
}

/** Lists and everything else that loads by itself, by their names. */
type Parts = Record<string, { state: unknown }>;
type KeptParts = { about: unknown; states: Record<string, unknown> };

/** Keeps all that the page shows. `about` names what it is about, if its address doesn't. */
export function keepParts(parts: Parts, about: unknown = ""): void {
  const states = Object.entries(parts).map(([name, { state }]) => [name, state]);
  keepPageState({ about, states: Object.fromEntries(states) } satisfies KeptParts);
}

/** Shows it again where it is about the same; says whether it did. What has changed since is to be asked for. */
export function takeParts(parts: Parts, about: unknown = ""): boolean {
  const kept = takePageState<KeptParts>();
  if (!kept || kept.about !== about) return false;
  for (const [name, part] of Object.entries(parts)) {
    if (name in kept.states) part.state = kept.states[name];
  }
  return true;
}
