import type { Option } from "../core/records";

/** The value of the option that stands for all the others. */
const ALL = "All";

type Choices = {
  /** With the marks of their boxes. */
  options: Option[];
  /** The chosen values as text, in the order in which they were added. */
  selection: string[];
};

export const isAll = ({ value }: Option) => String(value) === ALL;

/** Ticks or unticks one option and keeps the all-option in step with the others. */
export function toggleChoice({ options, selection }: Choices, toggled: Option): Choices {
  const isTicked = !toggled.selected;
  const value = String(toggled.value);
  const markAll = (selected: boolean) => options.map((option) => ({ ...option, selected }));
  const mark = (selected: boolean, ...marked: Option[]) =>
    options.map((option) => (marked.includes(option) ? { ...option, selected } : option));

  const all = options.find(isAll);
  if (toggled === all) return { options: markAll(isTicked), selection: isTicked ? [ALL] : [] };

  const others = options.filter((option) => option !== all).map((option) => String(option.value));
  if (isTicked) {
    const added = [...new Set([...selection, value])];
    return all && others.every((other) => added.includes(other))
      ? { options: markAll(true), selection: [ALL] }
      : { options: mark(true, toggled), selection: added };
  }
  const before = selection.includes(ALL) ? others : selection;
  return {
    options: mark(false, toggled, ...(all ? [all] : [])),
    selection: before.filter((chosen) => chosen !== value),
  };
}
