/*
 * Runs the four text checks of the validation module against tables of sample texts, where each
 * row pairs a text with the answer it must get. The checks are plain functions from text to
 * boolean, so nothing is mocked or prepared. One further test measures time, because a pattern
 * with repeated groups can be correct and still too slow.
 */
import { expect, test } from "vitest";
import {
  isValidInternationalPhone,
  isValidUrl,
  validateEmailFormat,
  validatePhoneNumber,
} from "./validation";

test.each([
  ["ava@school.test", true],
  ["ava.b-c_d@mail.school-one.test", true],
  ["ava..b@school.test", false],
  ["ava@school", false],
  ["ava@school.t", false],
  ["ava+tag@school.test", false],
  [" ava@school.test", false],
])("the e-mail address %j: %s", (text, isValid) => expect(validateEmailFormat(text)).toBe(isValid));

test("a long text without an @ is refused at once", () => {
  const start = performance.now();
  expect(validateEmailFormat("a".repeat(50_000))).toBe(false);
  // The text ends in a dot, so no ending of 2 to 30 word characters fits, and the pattern must
  // give back its repeated groups before it fails.
  expect(validateEmailFormat(`a@${"a.".repeat(2_000)}`)).toBe(false);
  expect(performance.now() - start).toBeLessThan(1000);
});

test.each([
  // text, as a phone number, as one in international form
  ["03001234567", true, true],
  ["0701234567", true, true],
  ["+93 70 123 4567", true, false],
  ["+937012345678", true, true],
  ["+1234567890123456", true, false],
  ["12", false, true],
  ["1 - 2 - 3", false, false],
  ["none", false, false],
])("the phone number %j: %s, %s", (text, isLoose, isInternational) => {
  // Neither check contains the other: "12" lacks the third digit the loose one needs, while 16
  // digits exceed the 15 of the international one.
  expect([validatePhoneNumber(text), isValidInternationalPhone(text)]).toEqual([
    isLoose,
    isInternational,
  ]);
});

test.each([
  ["https://school.test/a?b=c", true],
  ["school.test", true],
  ["school.test/a b", false],
  ["localhost", false],
  ["javascript:alert(1)//school.test", false],
  ["ftp://school.test", false],
])("the web address %j: %s", (text, isValid) => expect(isValidUrl(text)).toBe(isValid));
