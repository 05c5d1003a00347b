import { latinNumber } from "../core/values/numbers";

const MARKS = /^\d+(\.\d+)?$/;

/** Typed marks with two decimals at most; nothing for a text that is no plain number. */
export function readMarks(typed: string): number | undefined {
  const text = latinNumber(typed.trim());
  return MARKS.test(text) ? Number(Number(text).toFixed(2)) : undefined;
}
