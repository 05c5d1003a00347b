import type { NavigationContext } from "./records";
import { Signal } from "./signal.svelte";
import { routerStore } from "./stores";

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
