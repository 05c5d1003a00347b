/** Lets a control that is no native button be pressed with Enter and the space bar. */
export function pressOnKey(event: KeyboardEvent & { currentTarget: HTMLElement }): void {
  if (event.target !== event.currentTarget || event.repeat) return;
  if (event.key !== "Enter" && event.key !== " ") return;
  event.preventDefault();
  event.currentTarget.click();
}

/** Of what `KEY_DOWN` tells: number pads have a key of their own. */
export const isEnter = (key: unknown) => key === "Enter" || key === "NumpadEnter";
