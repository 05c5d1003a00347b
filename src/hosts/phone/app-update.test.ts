import { expect, test } from "vitest";
import { isNewer } from "./app-update";

test.each([
  ["1.10", "1.9", true],
  ["1.2.0", "1.2", false],
  ["1.2", "1.2.1", false],
  ["2", "1.9.9", true],
])("%s is newer than %s: %s", (version, installed, newer) => {
  expect(isNewer(version, installed)).toBe(newer);
});
