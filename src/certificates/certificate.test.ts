import { expect, test } from "vitest";
import { bodyOf, courseOf, dateOf, ribbonOf } from "./certificate";

test.each([
  [1, "1st"],
  [2, "2nd"],
  [3, "3rd"],
  [11, "11th"],
  [12, "12th"],
  [13, "13th"],
  [21, "21st"],
  [22, "22nd"],
  [31, "31st"],
])("day %i is the %s", (day, written) => {
  const certified_on = `2025-07-${String(day).padStart(2, "0")}T23:59:53`;
  expect(dateOf({ certified_on })).toBe(`${written} July, 2025`);
});

test("a certificate names its course in the language of the course", () => {
  const pashto = { grade: 7, subject: "Biology", default_language: 1 };
  expect(courseOf(pashto)).toBe("Grade 7 - Biology (Pashto)");
  expect(courseOf({ ...pashto, alias: "Life" })).toBe("Life");
  expect(ribbonOf(pashto, {})).toBe("completion");
  expect(ribbonOf({ default_language: 0 }, { cert_type: "merit" })).toBe("of merit");
});

test("a name stands in the body as it was typed, and once", () => {
  const record = { full_name: "<i>$& __COURSE_TITLE__", alias: "Art" };
  const body_text = "__NAME_LINE__, __COURSE_TITLE__, __NAME_LINE__";
  expect(bodyOf(record, { body_text })).toBe(
    '<span id="fName">&#60;i&#62;$&#38; __COURSE_TITLE__</span>, <b>Art</b>, __NAME_LINE__',
  );
});
