import type { Option } from "../core/records";

/** The options whose label holds a text, whatever its case; all of them for an empty text. */
export function withLabel<Choice extends Option>(options: Choice[], text: string): Choice[] {
  const wanted = text.toLowerCase();
  return options.filter(({ label }) => (label ?? "").toLowerCase().includes(wanted));
}

/** What tells the page that focus has left a select; `target` carries the select's `id`. */
export type Leaving = { target: EventTarget | null };
