import { type Component } from "svelte";
import { readonly, writable } from "svelte/store";
import type { TextKey } from "./language";
import { withTexts } from "./language";

/** A module whose default export is the page; `begin` asks for what it shows first. */
export type PageLoader = () => Promise<{ default: Component; begin?: () => void }>;

export type Route = {
  /** Ends in "/*" to match its prefix and all below it; ":name" stands for one segment. */
  path: string;
  /** Part of the main program, or loaded when the route first matches. */
  page?: Component;
  load?: PageLoader;
  /** The pages inside a frame, so that one of them is fetched together with it. */
  pages?: () => Promise<readonly Route[]>;
  /** Key of the document's title, for a page that sets none itself. */
  title?: TextKey;
  /** Called when the page is created. */
  onenter?: () => void;
};

function currentPath(): string {
  return globalThis.location?.pathname ?? "/";
}

const address = writable(currentPath());
const query = writable(globalThis.location?.search ?? "");

/** The path of the current address. */
export const path = readonly(address);
/** What stands behind it: another query alone leaves the page as it is. */
export const search = readonly(query);

function update() {
  address.set(currentPath());
  query.set(location.search);
}

/** Goes to an address of the program without reloading it; the history keeps `state` with it. */
export function navigate(
  to: string,
  { replace = false, state = null }: { replace?: boolean; state?: unknown } = {},
): void {
  // A second click on the same link is no further step to go back.
  const isHere = new URL(to, document.baseURI).href === location.href;
  if (isHere) history.replaceState(history.state, "", to);
  else if (replace) history.replaceState(state, "", to);
  else history.pushState(state, "", to);
  update();
  if (!replace) scrollTo(0, 0);
}

function segments(path: string): string[] {
  return path.split("/").filter((segment) => segment !== "");
}

/** Whether an address is one of those for which a route's path stands. */
export function matchPath(pattern: string, path: string): boolean {
  const wanted = segments(pattern);
  const given = segments(path);
  const isOpen = wanted.at(-1) === "*";
  if (isOpen) wanted.pop();
  return (
    (isOpen ? given.length >= wanted.length : given.length === wanted.length) &&
    wanted.every((segment, index) => segment.startsWith(":") || segment === given[index])
  );
}

export function findRoute(routes: readonly Route[], path: string): Route | undefined {
  return routes.find((route) => matchPath(route.path, path));
}

const loaded = new WeakMap<PageLoader, ReturnType<PageLoader>>();

/** A page's module. One that has come is there at once: `import()` takes its time each time. */
export function loadPage(load: PageLoader): ReturnType<PageLoader> {
  const known = loaded.get(load);
  if (known) return known;
  const page = load();
  loaded.set(load, page);
  page.catch(() => loaded.delete(load));
  return page;
}

/** Starts to fetch what an address shows: a frame and the page in it at the same time. */
export async function fetchPage(routes: readonly Route[], path: string): Promise<void> {
  const route = findRoute(routes, path);
  const inside = route?.pages?.().then((pages) => fetchPage(pages, path));
  await Promise.all([route?.load && withTexts(loadPage(route.load)), inside]);
}

/** The link under the pointer, if a click on it is for the program, not the browser or another window. */
function ownLink(event: MouseEvent): HTMLAnchorElement | undefined {
  const link = (event.target as Element | null)?.closest?.("a");
  if (!link) return;
  const href = link.getAttribute("href") ?? "";
  const isFile = /\.\w+$/.test(link.pathname) && !href.startsWith("#");
  const isOwn =
    href !== "" &&
    !/^(\/\/|[a-z][a-z\d+.-]*:)/i.test(href) &&
    !isFile &&
    (link.target === "" || link.target === "_self") &&
    !link.hasAttribute("download") &&
    event.button === 0 &&
    !(event.metaKey || event.ctrlKey || event.shiftKey || event.altKey);
  return isOwn ? link : undefined;
}

function follow(href: string): void {
  // The page's base address would make another page of a place on this one.
  if (href.startsWith("#")) document.getElementById(href.slice(1))?.scrollIntoView();
  else navigate(href);
}

/**
 * A click on a link is heard before a control can stop it on its way: the browser would load the
 * whole program again. It is followed after all who hear it, unless one of them prevents that.
 */
function followLinks(event: MouseEvent): void {
  const link = ownLink(event);
  if (!link) return;
  event.preventDefault();
  const following = setTimeout(follow, 0, link.getAttribute("href"));
  event.preventDefault = () => clearTimeout(following);
}

/**
 * Follows the browser's history and the links of the program; called once, at start. `prepare` hears
 * which address a pointer or finger on a link is about to open.
 */
export function startRouter(prepare?: (path: string) => void): void {
  addEventListener("popstate", update);
  addEventListener("click", followLinks, { capture: true });
  const approach = (event: MouseEvent) => {
    const link = ownLink(event);
    if (link) prepare?.(link.pathname);
  };
  addEventListener("mouseover", approach);
  addEventListener("pointerdown", approach);
}
