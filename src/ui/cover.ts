/** How many loaders cover the page, beside the one that requests show. */
let covers = 0;

/** For a loader, as long as it is there. */
export function coverPage(): () => void {
  covers++;
  return () => void covers--;
}

const isCovered = () => covers > 0 || !document.body.classList.contains("loaded");

/** A loader keeps the pointer from what lies under it; this keeps Enter and the space bar from it. */
export function guardCoveredPage(): void {
  const guard = (event: KeyboardEvent) => {
    const isPress = event.key === "Enter" || (event.key === " " && !isTypedIn(event.target));
    if (!isPress || !isCovered()) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  addEventListener("keydown", guard, { capture: true });
}

const isTypedIn = (target: EventTarget | null) =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
