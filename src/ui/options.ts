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

/**
 * The options, with what is stored though it is offered no more: people see what they have, and a
 * form that is saved for something else leaves it.
 */
export function withStored(
  options: readonly Option[],
  value: Option["value"],
  label = String(value),
): Option[] {
  const isOffered = !value || options.some((option) => option.value === value);
  return isOffered ? [...options] : [{ label, value }, ...options];
}

/** What tells the page that focus has left a select; `target` carries the select's `id`. */
export type Leaving = { target: EventTarget | null };
