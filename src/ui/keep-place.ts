const FOCUSABLE = "a, button, input, select, textarea, [tabindex]";
/** On a phone the focus in such a field calls up the keyboard. */
const TYPED_INTO = "input:not([type=checkbox], [type=radio]), textarea";

const isUsable = (control: HTMLElement) =>
  !control.matches(":disabled") &&
  control.getClientRects().length > 0 &&
  getComputedStyle(control).visibility === "visible";

const isOffered = (control: HTMLElement) =>
  control.tabIndex >= 0 && !control.matches(TYPED_INTO) && isUsable(control);

export const allControls = (place: ParentNode = document) => [
  ...place.querySelectorAll<HTMLElement>(FOCUSABLE),
];

/**
 * Remembers what has the focus; the result gives it back or, where that control has gone since, as
 * with a deleted row, gives it to the next one on the page. Another page gives it to its own title.
 * An entry of a menu that has closed leaves it to the button of the menu.
 */
export function markPlace(): () => void {
  const place = document.activeElement;
  if (!(place instanceof HTMLElement) || place === document.body) return () => {};
  const page = location.pathname;
  const controls = allControls();
  const menu = place.closest(".dropdown-menu")?.parentElement;
  const toggle = menu?.querySelector<HTMLElement>("[data-bs-toggle]");
  return () => {
    const kept = [place, toggle].find((control) => control && isUsable(control));
    if (kept) return kept.focus({ preventScroll: true });
    if (location.pathname !== page) return;
    const index = controls.indexOf(place);
    const others = [...controls.slice(index + 1), ...controls.slice(0, index).reverse()];
    [...others, ...allControls()].find(isOffered)?.focus({ preventScroll: true });
  };
}

/**
 * For a button that adds to the list before it: the result leads on to the first of what is new,
 * unless the focus has gone elsewhere since.
 */
export function markEnd(button: HTMLElement): () => void {
  const controls = allControls();
  const last = controls[controls.indexOf(button) - 1];
  return () => {
    if (![button, document.body].includes(document.activeElement as HTMLElement)) return;
    const now = allControls();
    const place = now.indexOf(last);
    const first = place < 0 ? undefined : now.slice(place + 1).find(isOffered);
    first?.focus({ preventScroll: true });
    // Under a mouse the page stands still.
    if (first?.matches(":focus-visible")) first.scrollIntoView({ block: "nearest" });
  };
}

const LOOK_EVERY = 100;
const LOOKS = 30;

const PRESSED = "a, button, [role=button], [role=combobox], summary";
const TOGGLE = "[aria-expanded], [aria-pressed], summary";

/**
 * The second press of a double click is meant for the same control as the first, which may have closed,
 * covered or left it since: what lies in its place now was not meant, be it the answer to a question.
 * Nor is it meant to close the menu again that the first one has opened.
 */
function keepToOneControl(): void {
  let pressed: Element | null = null;
  function press(event: MouseEvent) {
    const target = event.target as Element;
    if (event.detail < 2) pressed = target.closest(PRESSED);
    // It would mark a text.
    else if (pressed && !target.matches(TYPED_INTO)) event.preventDefault();
  }
  function click(event: MouseEvent) {
    const control = (event.target as Element).closest(PRESSED);
    const isMeant = control === pressed && !control?.matches(TOGGLE);
    if (event.detail < 2 || !control || isMeant) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  }
  addEventListener("mousedown", press, { capture: true });
  addEventListener("click", click, { capture: true });
}

/**
 * Whoever works by keyboard or listens goes on in the same place when what had the focus has gone, or
 * could not be used while something was being sent.
 */
export function keepPlace(): void {
  let goBack = () => {};
  let search: ReturnType<typeof setTimeout> | undefined;

  // A key that is held down presses one button, not also the next that gets the focus.
  addEventListener("keydown", (event) => {
    const isPress = event.key === "Enter" && event.target instanceof HTMLButtonElement;
    if (event.repeat && isPress) event.preventDefault();
  });

  keepToOneControl();

  addEventListener("focusin", () => {
    clearTimeout(search);
    goBack = markPlace();
  });

  addEventListener("focusout", ({ target, relatedTarget }) => {
    const place = target as HTMLElement;
    function look(looksLeft: number) {
      if (document.activeElement !== document.body) return;
      // "Save" may stay as it is once all is saved.
      const isBusy = place.isConnected && place.matches(":disabled") && looksLeft > 0;
      if (isBusy) search = setTimeout(look, LOOK_EVERY, looksLeft - 1);
      else goBack();
    }
    clearTimeout(search);
    // A press beside all controls takes the focus away, too.
    queueMicrotask(() => {
      if (!relatedTarget && !isUsable(place)) search = setTimeout(look, LOOK_EVERY, LOOKS);
    });
  });
}
