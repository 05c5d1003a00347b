/** A press on a handheld clicker; A to D are the options 1 to 4. */
export type ClickerPress = { clicker_id: string | number; option?: string | number };

const BUTTONS = ["A", "B", "C", "D"];

/** The number of a button's option; nothing for a button that is no answer. */
export const optionOf = (button: string) => BUTTONS.indexOf(button) + 1 || undefined;

/**
 * Tells a press to the clicker pages of the program and to the content in its first frame, which
 * reads `data` as a text of its own.
 */
export function relayClickerPress(press: ClickerPress): void {
  const message = "student-clicker-submission";
  parent.postMessage(JSON.stringify({ message, data: press }), location.origin);
  document
    .querySelector("iframe")
    ?.contentWindow?.postMessage(JSON.stringify({ message, data: JSON.stringify(press) }), "*");
}
