/*
 * Pins three readings of an address: what a frame loads, what may be opened, and where a stored
 * link leads. The rows with scripts vary blanks, line breaks, capitals and a web address further
 * on.
 */
import { expect, test } from "vitest";
import { isSafeAddress, urlValidation, webAddress } from "./addresses";

test.each([
  ["https://school.test/a", "https://school.test/a"],
  ["school.test/a", "https://school.test/a"],
  ["https:///school.test", "https://school.test"],
  ["youtube.test/watch?v=1", "https://youtube.test/watch?v=1&enablejsapi=1&rel=0"],
  ["http://youtube.test/1", "http://youtube.test/1?enablejsapi=1&rel=0"],
  ["javascript:alert(1)//http://school.test", ""],
])("a frame gets %s as %s", (address, complete) => expect(urlValidation(address)).toBe(complete));

// "/classes" can't be parsed without a page, so it has no protocol and passes. The URL parser
// itself drops the line break in "java\nscript".
test.each([
  ["/classes", true],
  ["data:image/png;base64,AAAA", true],
  ["data:text/html,<script>alert(1)</script>", false],
  [" JavaScript:alert(1)", false],
  ["java\nscript:alert(1)", false],
  ["vbscript:x", false],
])("the address %j may be opened: %s", (address, isSafe) => {
  expect(isSafeAddress(address)).toBe(isSafe);
});

test.each([
  ["https://school.test/a?b#c", "https://school.test/a?b#c"],
  [" school.test:8080/a ", "https://school.test:8080/a"],
  ["HTTP://school.test", "HTTP://school.test"],
  ["javascript:alert(1)//https://school.test", undefined],
  ["java\nscript:alert(1)//https://school.test", undefined],
  ["data:image/png;base64,AAAA", undefined],
  ["file:///etc/passwd", undefined],
  ["see https://school.test", undefined],
  ["", undefined],
])("what others have stored as %j leads to %s", (stored, address) => {
  expect(webAddress(stored)).toBe(address);
});
