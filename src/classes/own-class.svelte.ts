import { fromStore, get } from "svelte/store";
import { routerStore, updateRouterStore, userStore } from "../core/stores";

/** What the context says of a class. */
const FIELDS = [
  "class_id",
  "class_title",
  "alias",
  "subject",
  "grade",
  "course_id",
  "back_url_classes",
  "activeClassIndex",
  "classesLength",
] as const;

/**
 * Lets the browser's way back, and a reload, find the class that a page was about: what has been
 * opened since, also in another window, wrote another one into the context, or none. Called before
 * the page reads its class.
 */
export function keepOwnClass(): void {
  const page = location.pathname;
  const { user_id } = get(userStore);
  const kept = history.state;
  if (kept?.room && kept.user_id === user_id) updateRouterStore(kept.room);

  const context = fromStore(routerStore);
  $effect(() => {
    const room = Object.fromEntries(FIELDS.map((name) => [name, context.current[name]]));
    // Whoever leaves the page writes down what the next one needs.
    if (!room.class_id || location.pathname !== page) return;
    history.replaceState({ user_id, room }, "");
  });
}
