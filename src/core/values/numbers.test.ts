import { expect, test } from "vitest";
import {
  addPercentSign,
  formatBytes,
  formatReportPercentage,
  getPercentage,
  toFixedTwoDecimalPlace,
  verifyDecimalNumbers,
  verifyIntegerNumbers,
} from "./numbers";

test.each([
  // value, one decimal, as a percentage, as a whole number
  [null, 0, "N/A", "N/A"],
  ["null", 0, "N/A", "N/A"],
  ["", 0, "N/A", "N/A"],
  [0, 0, "0%", "0"],
  ["0", 0, "0%", "0"],
  ["12.00", "12.00", "12.00%", "12.00"],
  [85, 85, "85%", "85"],
  [12.345, "12.3", "12.35%", "12.3"],
  ["7.25", "7.3", "7.25%", "7.3"],
  ["many", "NaN", "NaN%", "NaN"],
])("the figure %j", (value, fixed, percentage, whole) => {
  expect([
    toFixedTwoDecimalPlace(value),
    verifyDecimalNumbers(value),
    verifyIntegerNumbers(value),
  ]).toEqual([fixed, percentage, whole]);
});

test.each([
  [1, 8, 12],
  [2, 3, 66],
  [99996, 100000, 100],
  [0, 0, NaN],
  [5, 0, NaN],
])("%i of %i is %i percent", (part, total, percentage) => {
  expect(getPercentage(part, total)).toBe(percentage);
});

test("signs go on figures above 0 only", () => {
  const rows = [{ avg_accuracy: 75 }, { avg_accuracy: 0 }, {}];
  const signed = [{ avg_accuracy: "75%" }, { avg_accuracy: 0 }, {}];
  expect(formatReportPercentage(rows)).toEqual(signed);
  expect(rows[0].avg_accuracy).toBe(75);
  expect(addPercentSign(rows, "avg_accuracy")).toBe(rows);
  expect(rows).toEqual(signed);
});

test.each([
  [1023, "1023 bytes"],
  [1024, "1.00 KB"],
  [1024 ** 2 - 1, "1024.00 KB"],
  [1.5 * 1024 ** 2, "1.50 MB"],
  [2 * 1024 ** 3, "2.00 GB"],
])("%i bytes are %s", (bytes, text) => expect(formatBytes(bytes)).toBe(text));
