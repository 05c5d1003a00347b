/*
 * Pins how parameters are put into statements, how a text is cut into statements and classed as
 * reading, and how a stored "null" comes back.
 */
import { expect, test } from "vitest";
import { applyParams, extractQueries, isResultNeeded, withNulls } from "./statements";

// Values that look like a placeholder, a replacement pattern or SQL must come out as plain text,
// and an inherited name such as `toString` is no parameter.
test.each([
  ["@a + @a", { a: 5 }, "'5' + '5'"],
  ["@ID @IDs", { ID: 1, IDs: "2,3" }, "'1' '2,3'"],
  ["@IDs @other", { ID: 1 }, "@IDs @other"],
  ["@a @b", { a: "@b", b: "$& x' OR '1'='1" }, "'@b' '$& x'' OR ''1''=''1'"],
  ["@a @b @c", { a: null, b: true, c: "x\0y" }, "'null' 'true' 'xy'"],
  ["@toString", {}, "@toString"],
])("%s with %o", (sql, parameters, text) => {
  expect(applyParams(sql, parameters)).toBe(text);
});

// Semicolons inside a literal do not cut, and a tail without one is dropped once a statement was
// found.
test.each([
  ["select 1; select 2;", ["select 1;", " select 2;"]],
  ["insert 'a;''b;'; insert 2", ["insert 'a;''b;';"]],
  ["select 1", ["select 1"]],
  [";;select 1;;", ["select 1;"]],
])("the statements of %j", (text, statements) => {
  expect(extractQueries(text)).toEqual(statements);
});

test("the first word says whether a text reads", () => {
  const texts = [
    "  INSERT INTO a",
    "create table",
    "WITH x AS (select 1)",
    "vacuum",
    "alter table",
  ];
  expect(texts.map(isResultNeeded)).toEqual([false, false, true, true, true]);
});

test("a stored null is read as one, but not a password", () => {
  expect(withNulls([{ a: "null", pwd: "null", b: 0 }])).toEqual([{ a: null, pwd: "null", b: 0 }]);
});
