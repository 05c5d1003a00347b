import type { Option } from "../core/records";

/** Whatever its case, and without marks that keyboards lack: "Khushāb" is found by "khushab". */
const plain = (text: string) => text.normalize("NFD").replace(/\p{M}/gu, "").toLowerCase();

/** The options whose label holds a text; all of them for an empty text. */
export function withLabel<Choice extends Option>(options: Choice[], text: string): Choice[] {
  const wanted = plain(text);
  return options.filter(({ label }) => plain(label ?? "").includes(wanted));
}

/** A choice that somebody typed. */
export const typedOption = (text: string): Option => ({ label: text, value: text });

/** What tells the page that focus has left a select; `target` carries the select's `id`. */
export type Leaving = { target: EventTarget | null };
