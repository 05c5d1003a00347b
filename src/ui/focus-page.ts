/** The titles of the page itself, not of a dialog over it. */
const TITLES = ":is(h1, h2, h3):not([role=dialog] *)";
const LOOK_EVERY = 100;
const LOOKS = 50;

let isStart = true;
let search: ReturnType<typeof setTimeout> | undefined;

/**
 * Moves the focus to the title of a page that has opened, which a screen reader then reads, to go on
 * from there. `before` had the focus when the page was asked for: where it is elsewhere since, the
 * page or the user wants it there. The browser itself tells of the page with which the program starts.
 */
export function focusPage(before: Element | null): void {
  const isFirst = isStart;
  isStart = false;
  clearTimeout(search);
  if (isFirst) return;

  // Some pages have their title only when their data are here.
  function look(looksLeft: number) {
    const active = document.activeElement;
    if (active !== document.body && active !== before) return;
    const titles = [...document.querySelectorAll<HTMLElement>(TITLES)];
    const shown = titles.filter(
      (one) => one.textContent.trim() !== "" && one.getClientRects().length > 0,
    );
    // The title of a part may be here before that of the page.
    const title = shown.find((one) => one.matches("h1")) ?? (looksLeft ? undefined : shown[0]);
    if (title) {
      title.setAttribute("tabindex", "-1");
      title.focus({ preventScroll: true });
    } else if (looksLeft > 0) {
      search = setTimeout(look, LOOK_EVERY, looksLeft - 1);
    }
  }
  search = setTimeout(look, 0, LOOKS);
}
