import type { Option } from "../core/records";
import { latinDigits } from "../core/values/numbers";

/** Whatever its case and digits, and without marks that keyboards lack: "khushab" finds "Khushāb". */
const plain = (text: string) =>
  latinDigits(text).normalize("NFD").replace(/\p{M}/gu, "").toLowerCase();

/** The options whose label holds a text; all of them for an empty text. */
export function withLabel<Choice extends Option>(options: Choice[], text: string): Choice[] {
  const wanted = plain(text);
  return options.filter(({ label }) => plain(label ?? "").includes(wanted));
}

/** A choice that somebody typed. */
export const typedOption = (text: string): Option => ({ label: text, value: text });

/** What tells the page that focus has left a select; `target` carries the select's `id`. */
export type Leaving = { target: EventTarget | null };
