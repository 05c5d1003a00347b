/*
 * Pins the page strip where its shape changes, and the bounds of a choice.
 */
import { expect, test } from "vitest";
import { chosenPage, pageLabels } from "./paging";

// Of 10 pages, page 6 is below 10 - 3 and gets dots on both sides; page 7 is not, and the last
// five follow.
test.each([
  [5, 3, "1 2 3 4 5"],
  [6, 4, "1 2 3 4 5 ... 6"],
  [6, 5, "1 ... 2 3 4 5 6"],
  [10, 4, "1 2 3 4 5 ... 10"],
  [10, 6, "1 ... 5 6 7 ... 10"],
  [10, 7, "1 ... 6 7 8 9 10"],
])("of %i pages, page %i shows %s", (total_pages, page, labels) => {
  expect(pageLabels({ page, total_pages }).join(" ")).toBe(labels);
});

test("a choice leads no further than the first and the last page", () => {
  const first = { page: 1, total_pages: 2 };
  const last = { page: 2, total_pages: 2 };
  expect([chosenPage("pre", first), chosenPage("next", first)]).toEqual([1, 2]);
  expect([chosenPage("pre", last), chosenPage("next", last)]).toEqual([1, 2]);
  expect([chosenPage("...", last), chosenPage(1, last)]).toEqual([2, 1]);
});
