import { get } from "svelte/store";
import type { NavigationContext } from "./records";
import { navigate, path, search } from "./router";
import { Enum_Routs } from "./routes";
import { Signal } from "./signal.svelte";
import { routerStore, userStore } from "./stores";

const context = new Signal<NavigationContext>({});
routerStore.subscribe((value) => (context.value = value));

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

/** What belongs to the window, whatever its page is about. */
const OF_THE_WINDOW: readonly string[] = [
  "isLessonPlayer",
  "lastLessonScrollY",
  "toggledTopics",
  "lessonToScrollGuid",
  "comingFrom",
  "assign_modules",
  "androidBackBtnPressed",
  "isShowResumePopup",
  "downloadId",
  "resumeDownloadclassId",
  "persistMaximized",
  "showBlockingLoader",
] satisfies (keyof NavigationContext)[];

const split = (fields: NavigationContext, isOfWindow: boolean) =>
  Object.entries(fields).filter(([name]) => OF_THE_WINDOW.includes(name) === isOfWindow);

/** Empty for visitors. */
const owner = () => String(get(userStore).user_id || "");

/** What the open page is about: for what is only known when somebody leaves it. */
export function keepContext(): void {
  const text = JSON.stringify(Object.fromEntries(split(context.value, false)));
  if (history.state?.context === text) return;
  history.replaceState({ ...history.state, user_id: owner(), context: text }, "");
}

/**
 * Lets the browser's way back, and a reload, find what each page was about: what has been opened
 * since, also in another window, wrote something else into the context. Called once, before the
 * router starts.
 */
export function keepContexts(): void {
  function restore() {
    const { user_id, context: kept } = history.state ?? {};
    if (kept && user_id === owner()) {
      const ofWindow = Object.fromEntries(split(context.value, true));
      routerStore.set({ ...ofWindow, ...JSON.parse(kept) });
    } else if (user_id && owner()) {
      // Of somebody else's page nothing is known here but its address: it would stay empty.
      navigate(Enum_Routs.MAIN.link, { replace: true });
    }
  }
  restore();
  addEventListener("popstate", restore);

  function keep() {
    const { href } = location;
    // Whoever leaves a page writes down first what the next one needs.
    setTimeout(() => location.href === href && keepContext());
  }
  routerStore.subscribe(keep);
  path.subscribe(keep);
  search.subscribe(keep);
}
