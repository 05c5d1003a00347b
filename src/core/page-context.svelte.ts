import { get } from "svelte/store";
import type { NavigationContext } from "./records";
import { Signal } from "./signal.svelte";
import { routerStore, updateRouterStore, userStore } from "./stores";

const context = new Signal<NavigationContext>({});
routerStore.subscribe((value) => (context.value = value ?? {}));

/**
 * The fields of `routerStore` that a page uses. What reads one of them follows that one alone: a page
 * that loads by its class doesn't load again because somebody wrote down a scroll position.
 */
export function pageContext<Name extends keyof NavigationContext>(
  ...names: Name[]
): Readonly<Pick<NavigationContext, Name>> {
  const fields = {} as Pick<NavigationContext, Name>;
  for (const name of names) {
    const field = $derived(context.value[name]);
    Object.defineProperty(fields, name, { enumerable: true, get: () => field });
  }
  return fields;
}

/**
 * Lets the browser's way back, and a reload, find what a page was about: what has been opened since,
 * also in another window, wrote something else into the context, or nothing. Called before the page
 * reads these fields.
 */
export function keepContext(...names: (keyof NavigationContext)[]): void {
  const page = location.pathname;
  const { user_id } = get(userStore);
  const kept = history.state;
  if (kept?.fields && kept.user_id === user_id) updateRouterStore(kept.fields);

  $effect(() => {
    const fields = Object.fromEntries(names.map((name) => [name, context.value[name]]));
    // Whoever leaves the page writes down what the next one needs.
    if (Object.values(fields).every((value) => !value) || location.pathname !== page) return;
    history.replaceState({ user_id, fields }, "");
  });
}
