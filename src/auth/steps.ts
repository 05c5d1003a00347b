import { withdrawFault } from "../core/toast";

const STEP = "form, .login-step";
const isShown = (element: HTMLElement) => element.getClientRects().length > 0;

/**
 * When a step takes the place of another, the control that led there is gone, and with it the focus:
 * the work goes on in the new step, and what was wrong in the former is over.
 */
export function followSteps(place: HTMLElement): () => void {
  let step = place.querySelector<HTMLElement>(STEP);

  function goOn() {
    const next = place.querySelector<HTMLElement>(STEP);
    if (next === step) return;
    const isFocusFree = [document.body, place].includes(document.activeElement as HTMLElement);
    if (!next) {
      // It is being fetched: meanwhile the focus stays here, rather than go on to what lies below.
      place.tabIndex = -1;
      if (isFocusFree) place.focus();
      return;
    }
    const isFirst = !step;
    step = next;
    if (isFirst) return;
    withdrawFault();
    if (!isFocusFree) return;
    const fields = [...next.querySelectorAll<HTMLElement>("input")];
    const start = fields.find(isShown) ?? next.querySelector<HTMLElement>("h1, h2") ?? next;
    if (start.tabIndex < 0) start.tabIndex = -1;
    start.focus();
  }

  const changes = new MutationObserver(goOn);
  changes.observe(place, { childList: true, subtree: true });
  return () => changes.disconnect();
}
