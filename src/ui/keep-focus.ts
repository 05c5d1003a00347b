import { allControls, markPlace } from "./keep-place";

function focusable(box: Element): HTMLElement[] {
  return allControls(box).filter(
    (element) =>
      element.tabIndex >= 0 &&
      !element.hasAttribute("disabled") &&
      element.getClientRects().length > 0,
  );
}

/** Holds the keyboard's focus inside a dialog while it is there, and gives it back afterwards. */
export function keepFocus(box: HTMLElement): () => void {
  const goBack = markPlace();
  if (!box.contains(document.activeElement)) box.focus({ preventScroll: true });

  function cycle(event: KeyboardEvent) {
    // A dialog may lie inside another: the inner one has then dealt with it.
    if (event.key !== "Tab" || event.defaultPrevented) return;
    const elements = focusable(box);
    const first = elements[0];
    const last = elements.at(-1);
    const active = document.activeElement;
    const isLeaving = event.shiftKey ? active === first || active === box : active === last;
    if (!isLeaving) return;
    event.preventDefault();
    (event.shiftKey ? last : first)?.focus();
  }
  box.addEventListener("keydown", cycle);

  return () => {
    box.removeEventListener("keydown", cycle);
    goBack();
  };
}
