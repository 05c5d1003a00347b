/** The titles of the page itself, not of a dialog over it. */
const TITLES = ":is(h1, h2, h3):not([role=dialog] *)";

const isVisible = (element: HTMLElement) => element.getClientRects().length > 0;

let isStart = true;

/**
 * Moves the focus to the title of a page that has opened, which a screen reader then reads, to go on
 * from there. `before` had the focus when the page was asked for: where it is elsewhere since, the
 * page or the user wants it there. The browser itself tells of the page with which the program starts.
 */
export function focusPage(before: Element | null): void {
  const isFirst = isStart;
  isStart = false;
  // What the page does at its own start goes before.
  setTimeout(() => {
    const active = document.activeElement;
    if (isFirst || (active !== document.body && active !== before)) return;
    const find = (selector: string) =>
      [...document.querySelectorAll<HTMLElement>(selector)].find(isVisible);
    const place = find(TITLES) ?? find("main");
    if (!place) return;
    place.tabIndex = -1;
    place.focus({ preventScroll: true });
  });
}
