const DIGITS = /[۰-۹٠-٩]/g;
const MARKS = /^\d+(\.\d+)?$/;

/** Typed marks with two decimals at most; nothing for a text that is no plain number. */
export function readMarks(typed: string): number | undefined {
  // The last four bits of a digit are its value, in every script that people type here.
  const text = typed.trim().replace(DIGITS, (digit) => String(digit.charCodeAt(0) & 15));
  return MARKS.test(text) ? Number(Number(text).toFixed(2)) : undefined;
}
