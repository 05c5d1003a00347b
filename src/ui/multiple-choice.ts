import { getLang } from "../core/language";
import type { Option } from "../core/records";

/** The value of the option that stands for all the others. */
export const ALL = "All";

export const allOption = (): Option => ({ label: getLang("all"), value: ALL });

export const isAll = ({ value }: Option) => String(value) === ALL;

/** A selection holds the chosen values as text, in the order in which they were added. */
export const isChosen = (selection: string[], { value }: Pick<Option, "value">) =>
  selection.includes(ALL) || selection.includes(String(value));

/** Ticks or unticks one option and keeps the all-option in step with the others. */
export function toggleChoice(options: Option[], selection: string[], toggled: Option): string[] {
  const value = String(toggled.value);
  const others = options.filter((option) => !isAll(option)).map((option) => String(option.value));

  if (isChosen(selection, toggled)) {
    if (isAll(toggled)) return [];
    const before = selection.includes(ALL) ? others : selection;
    return before.filter((chosen) => chosen !== value);
  }
  const added = [...selection, value];
  const isComplete = options.some(isAll) && others.every((other) => added.includes(other));
  return isAll(toggled) || isComplete ? [ALL] : added;
}
