import { expect, test } from "vitest";
import { findTextFault, readPost, type PostRecord } from "./posts";

test.each([
  ["a".repeat(1000), undefined],
  ["a".repeat(1001), "post_length_invalid"],
  ["a <b>bold</b> word", undefined],
  ["<b></b> word", "invalid_html"],
  ["<p> </p>", "invalid_html"],
  ["1 < 2", undefined],
])("the text %j of a new post", (text, fault) => {
  expect(findTextFault(text)).toBe(fault);
});

test("a post without lists, or with damaged ones, is still a post", () => {
  const record = { post_id: 1, attachments: null, comments: "{" } as PostRecord;
  expect(readPost(record)).toMatchObject({ post_id: 1, attachments: [], comments: [] });
});
