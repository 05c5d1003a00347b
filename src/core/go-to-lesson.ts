import type { NavigationContext } from "./records";
import { navigate } from "./router";
import { routerStore } from "./stores";

/**
 * The one way to a lesson, in the player or in a report. `context` is all that the pages from there
 * on know; an assignment that was open before would be shown in the lesson's place.
 */
export function goToLesson(context: NavigationContext, address: string): void {
  routerStore.set({ ...context, is_assignment: false, items: [] });
  navigate(address);
}
