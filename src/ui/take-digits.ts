import { latinNumber } from "../core/values/numbers";

/** Browsers let no digits of another script into a number field, and leave a comma out. */
export function takeDigits(event: InputEvent) {
  const typed = event.data ?? "";
  const digits = latinNumber(typed);
  if ((event.target as HTMLInputElement).type !== "number" || digits === typed) return;
  event.preventDefault();
  document.execCommand("insertText", false, digits);
}
