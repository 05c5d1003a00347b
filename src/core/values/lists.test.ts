/*
 * Pins the list helpers on small inputs, including what they do to their arguments.
 * `suffixDuplicates` and `compareAndReplace` write into the list they are given and
 * `getUniqueArray` into `seen`, so those tests look at the argument as well.
 */
import { expect, test } from "vitest";
import {
  compareAndReplace,
  extractUniques,
  findMaxValueObject,
  generateSubjectGradeSummary,
  getAllFirstUniqueByKey,
  getUniqueArray,
  remapKeys,
  retainProperties,
  suffixDuplicates,
} from "./lists";

test("repeated texts are numbered in place", () => {
  const texts = ["a", "b", "a", "a"];
  expect(suffixDuplicates(texts)).toBe(texts);
  expect(texts).toEqual(["a 1", "b", "a 2", "a 3"]);
});

// "10" equals 10 as a number, and only a larger value replaces the first. The row without the
// field gives NaN, which is never larger.
test("the first of several equal maxima wins", () => {
  const rows = [{ spent: 3 }, { spent: 10, id: 1 }, { spent: "10", id: 2 }, {}];
  expect(findMaxValueObject(rows, "spent")).toBe(rows[1]);
  expect(findMaxValueObject([], "spent" as never)).toBeUndefined();
});

// An id of 0 counts as not set, so such a row goes by its guid. The last two rows have neither and
// share the identity undefined, so only the first of them stays.
test("a row without its first key goes by the next, and rows without any share one place", () => {
  const rows = [
    { id: 1 },
    { id: 0, guid: "x" },
    { guid: "x" },
    { id: 1, guid: "y" },
    {},
    { id: 0 },
  ];
  expect(getAllFirstUniqueByKey(rows, "id", "guid")).toEqual([{ id: 1 }, { id: 0, guid: "x" }, {}]);
});

test("values are told apart by their text, whatever the text", () => {
  const seen = {};
  expect(getUniqueArray([1, "1", "constructor", 2, "constructor"], seen)).toEqual([
    1,
    "constructor",
    2,
  ]);
  // JavaScript lists keys that look like whole numbers first, whatever the order of insertion.
  expect(Object.keys(seen)).toEqual(["1", "2", "constructor"]);
});

test("report rows keep the wanted fields in the wanted order", () => {
  const rows = [{ id: 7, name: "Ava", score: 72.456, whole: 3 }];
  // "whole" is kept at first but dropped because the order doesn't name it; "lost" is in no row
  // and adds no field.
  const [row] = retainProperties(rows, ["name", "score", "whole"], ["score", "name", "lost"]);
  expect(Object.entries(row)).toEqual([
    ["score", "72.5"],
    ["name", "Ava"],
  ]);
  expect(remapKeys(rows, { name: "learner" })[0]).toEqual({
    id: 7,
    learner: "Ava",
    score: 72.456,
    whole: 3,
  });
});

// Without their first digit both 1234 and "2234" read "234", so one selected row ticks two.
test("a selection returns to its list, whose content ids begin with the kind", () => {
  const contents = [{ cms_content_id: 1234 }, { cms_content_id: "2234" }, { cms_content_id: 1235 }];
  compareAndReplace<{ cms_content_id: string | number }>(
    [{ cms_content_id: "234" }],
    contents,
    "cms_content_id",
  );
  expect(contents).toEqual([
    { cms_content_id: 1234, is_checked: true },
    { cms_content_id: "2234", is_checked: true },
    { cms_content_id: 1235 },
  ]);
  // For any other key the selected object itself takes the row's place.
  const chosen = { id: 2 };
  expect(compareAndReplace([chosen], [{ id: 1 }, { id: 2 }], "id")[1]).toBe(chosen);
});

// Sorted as numbers, 5, 7, 10 is no run because 7 is not 5 + 1, so the grades are joined. "KG" is
// NaN as a number and never counts as a run.
test.each([
  [[6], "6"],
  [[7, 5, 6, 7], "5 to 7"],
  [[9, 10, "11"], "9 to 11"],
  [[10, 5, 7], "5 & 7 & 10"],
  [["KG"], "KG"],
])("the grades %j in short: %s", (grades, text) => {
  const rows = grades.map((grade) => ({ subject: "Maths", grade }));
  expect(generateSubjectGradeSummary(rows)).toEqual([{ subject: "Maths", grade: text }]);
});

test("distinct values are sorted as texts", () => {
  expect(extractUniques([{ grade: 9 }, { grade: 10 }, { grade: 9 }], "grade")).toBe("10,9");
});
