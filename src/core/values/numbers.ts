/** Numbers as servers send them: as numbers, as texts, or missing. */
export type Figure = number | string | null | undefined;

/** Pashto and Dari keyboards have digits of their own; in every script the last four bits count. */
export const latinDigits = (text: string): string =>
  text.replace(/[۰-۹٠-٩]/g, (digit) => String(digit.charCodeAt(0) & 15)).replaceAll("٫", ".");

/** Some of these keyboards, and phones in some countries, have a comma where a number has its point. */
export const latinNumber = (text: string): string => latinDigits(text).replace(",", ".");

/** The value, or the fallback for what servers send in place of one. 0 is a value. */
export function checkIfNull<Value, Fallback>(
  value: Value,
  fallback: Fallback,
): NonNullable<Value> | Fallback {
  return value === null || value === undefined || value === "" || value === "null"
    ? fallback
    : value;
}

/** Whole numbers stay as they are; others become texts with that many decimals. */
export function toFixedTwoDecimalPlace(value: Figure, decimals = 1): number | string {
  const present = checkIfNull(value, 0);
  const number = Number(present);
  if (number === 0) return 0;
  return Number.isInteger(number) ? present : number.toFixed(decimals);
}

/** "12.5%"; a missing figure counts as 0. */
export const asPercent = (value: Figure, decimals = 1) =>
  `${toFixedTwoDecimalPlace(value, decimals)}%`;

export function verifyDecimalNumbers(value: Figure, decimals = 2): string {
  return checkIfNull(value, null) === null ? "N/A" : asPercent(value, decimals);
}

export function verifyIntegerNumbers(value: Figure): string {
  return checkIfNull(value, null) === null ? "N/A" : String(toFixedTwoDecimalPlace(value));
}

/** The whole part of the percentage: 12.5 gives 12, but 99.996 gives 100. NaN for a total of 0. */
export function getPercentage(part: number, total: number): number {
  return Number.parseInt(((part / total) * 100).toFixed(2));
}

/** Adds the sign in place, where there is a figure other than 0. */
export function addPercentSign<Row extends object>(rows: Row[], key: keyof Row): Row[] {
  for (const row of rows) {
    if (row[key]) row[key] = `${row[key]}%` as Row[keyof Row];
  }
  return rows;
}

/** Copies of the rows, with the sign on every `avg_accuracy` above 0. */
export function formatReportPercentage<Row extends { avg_accuracy?: Figure }>(rows: Row[]): Row[] {
  return rows.map((row) =>
    Number(row.avg_accuracy) > 0 ? { ...row, avg_accuracy: `${row.avg_accuracy}%` } : { ...row },
  );
}

export function formatBytes(bytes: number): string {
  if (bytes < 1024) return `${bytes} bytes`;
  if (bytes < 1024 ** 2) return `${(bytes / 1024).toFixed(2)} KB`;
  if (bytes < 1024 ** 3) return `${(bytes / 1024 ** 2).toFixed(2)} MB`;
  return `${(bytes / 1024 ** 3).toFixed(2)} GB`;
}
