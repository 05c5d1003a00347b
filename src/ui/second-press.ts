const DOUBLE_CLICK = 500;

/** The second press of a double click was meant for what the first one has closed, covered or left. */
export function dropSecondPress(): void {
  const drop = (event: MouseEvent) => {
    if (event.detail < 2) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  addEventListener("click", drop, { capture: true });
  setTimeout(() => removeEventListener("click", drop, { capture: true }), DOUBLE_CLICK);
}
