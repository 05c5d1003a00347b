/*
 * Checks that link codes can be read back, and that unusable ones give an empty record.
 */
import { expect, test } from "vitest";
import { lzStringEncrypt, readEmailLink } from "./compact-values";

test("a link's code survives an address that turns its + into a blank", () => {
  // This text is chosen because its code contains a "+", which `URLSearchParams` reads as a blank.
  const code = lzStringEncrypt("a=12&u_n=a");
  expect(code).toBe("IYXgjATAZArg+gOxMIA");
  const read = new URLSearchParams(`code=${code}`).get("code");
  expect(readEmailLink(read)).toEqual({ a: "12", u_n: "a" });
  expect(readEmailLink(code)).toEqual({ a: "12", u_n: "a" });
});

test("a missing or damaged link code says nothing", () => {
  expect([null, "", "%%%", "yN"].map((code) => readEmailLink(code))).toEqual([{}, {}, {}, {}]);
});
