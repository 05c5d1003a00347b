import { expect, test } from "vitest";
import { getName } from "./text";

test.each([
  [" Zarmina ", ["Zarmina", ""]],
  ["Zarmina Gul Rahimi", ["Zarmina", "Gul Rahimi"]],
  ["", ["", ""]],
  [7, ["", ""]],
])("the name %j is taken apart", (name, parts) => {
  expect(getName(name)).toEqual(parts);
});
