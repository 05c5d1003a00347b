/*
 * Checks that written phone numbers split at their dialling code, and that the parts join again
 * into bare digits.
 */
import { expect, test } from "vitest";
import { combinePhoneNumber, parsePhoneNumber } from "./phone-numbers";

test.each([
  ["+93 70 123 4567", "93", "701234567"],
  ["+1 (268) 464-1234", "1268", "4641234"],
  ["+1 212 555 0100", "1", "2125550100"],
  ["0701234567", "", "0701234567"],
  ["", "", ""],
])("%j is split into %j and %j", (text, countryCode, number) => {
  expect(parsePhoneNumber(text)).toEqual({ countryCode, number });
});

test("a number without its rest is none, and one with it is digits alone", () => {
  expect([combinePhoneNumber("93", ""), combinePhoneNumber("93", "70")]).toEqual(["", "9370"]);
  expect(combinePhoneNumber("1-268", "464")).toBe("1268464");
  // ۷ and ۰ are Persian digits and ٤ is an Arabic one, so both sets must end up as 0 to 9.
  expect(combinePhoneNumber("93", "۷۰٤")).toBe("93704");
});
