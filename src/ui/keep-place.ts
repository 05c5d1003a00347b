const FOCUSABLE = "a, button, input, select, textarea, [tabindex]";
/** On a phone the focus in such a field calls up the keyboard. */
const TYPED_INTO = "input:not([type=checkbox], [type=radio]), textarea";

const isUsable = (control: HTMLElement) =>
  control.isConnected &&
  !control.matches(":disabled") &&
  control.checkVisibility({ visibilityProperty: true });

/**
 * Remembers what has the focus; the result gives it back or, where that control has gone since, as
 * with a deleted row, gives it to the next one on the page.
 */
export function markPlace(): () => void {
  const place = document.activeElement;
  if (!(place instanceof HTMLElement) || place === document.body) return () => {};
  const controls = [...document.querySelectorAll<HTMLElement>(FOCUSABLE)];
  const index = controls.indexOf(place);
  const others = [...controls.slice(index + 1), ...controls.slice(0, index).reverse()];
  const isOffered = (control: HTMLElement) =>
    control.tabIndex >= 0 && !control.matches(TYPED_INTO) && isUsable(control);
  return () => {
    const next = isUsable(place) ? place : others.find(isOffered);
    next?.focus({ preventScroll: true });
  };
}

/** In milliseconds. A page that opens first gives the focus to its title. */
const PAGE_FIRST = 100;

/** Whoever works by keyboard or listens goes on in the same place when what had the focus is gone. */
export function keepPlace(): void {
  let place: Element | null = null;
  let title: Element | null = null;
  let goBack = () => {};

  addEventListener("focusin", ({ target }) => {
    place = target as Element;
    title = document.querySelector("h1");
    goBack = markPlace();
  });

  const isLost = () =>
    place?.isConnected === false && title?.isConnected && document.activeElement === document.body;
  const observer = new MutationObserver(() => {
    if (isLost()) setTimeout(() => isLost() && goBack(), PAGE_FIRST);
  });
  observer.observe(document.body, { childList: true, subtree: true });
}
