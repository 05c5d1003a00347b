import { expect, test } from "vitest";
import { readMarks } from "./marks";

test.each([
  ["12", 12],
  ["07", 7],
  ["12.346", 12.35],
  ["12.50", 12.5],
  ["۸۵.۵", 85.5],
  ["۸٫۵", 8.5],
  ["٩", 9],
  ["12,5", 12.5],
  ["", undefined],
  ["-1", undefined],
  ["1e2", undefined],
  [".5", undefined],
  ["5.", undefined],
])("%j is read as %s", (typed, marks) => {
  expect(readMarks(typed)).toBe(marks);
});
