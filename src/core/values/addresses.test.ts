import { expect, test } from "vitest";
import { isSafeAddress, urlValidation } from "./addresses";

test.each([
  ["https://school.test/a", "https://school.test/a"],
  ["school.test/a", "https://school.test/a"],
  ["https:///school.test", "https://school.test"],
  ["youtube.test/watch?v=1", "https://youtube.test/watch?v=1&enablejsapi=1&rel=0"],
  ["http://youtube.test/1", "http://youtube.test/1?enablejsapi=1&rel=0"],
  ["javascript:alert(1)//http://school.test", ""],
])("a frame gets %s as %s", (address, complete) => expect(urlValidation(address)).toBe(complete));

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
