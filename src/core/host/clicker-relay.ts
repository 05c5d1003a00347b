import { messageIn } from "../content/frame-messages";

/** A press on a handheld clicker; A to D are the options 1 to 4. */
export type ClickerPress = { clicker_id: string | number; option?: string | number };

const SUBMISSION = "student-clicker-submission";
const BUTTONS = ["A", "B", "C", "D"];

/** The number of a button's option; nothing for a button that is no answer. */
export const optionOf = (button: string) => BUTTONS.indexOf(button) + 1 || undefined;

/**
 * Tells a press to the clicker pages of the program and to the content in its first frame, which
 * reads `data` as a text of its own.
 */
export function relayClickerPress(press: ClickerPress): void {
  const message = SUBMISSION;
  parent.postMessage(JSON.stringify({ message, data: press }), location.origin);
  document
    .querySelector("iframe")
    ?.contentWindow?.postMessage(JSON.stringify({ message, data: JSON.stringify(press) }), "*");
}

/** Hears what `relayClickerPress` tells the program's pages; returns what ends the listening. */
export function hearPresses(hear: (press: ClickerPress) => void): () => void {
  const listener = ({ origin, data }: MessageEvent) => {
    if (origin !== location.origin || messageIn(data) !== SUBMISSION) return;
    const press = JSON.parse(data).data;
    // The copies for frames carry a text.
    if (typeof press === "object" && press) hear(press);
  };
  addEventListener("message", listener);
  return () => removeEventListener("message", listener);
}
