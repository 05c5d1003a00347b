import { expect, test } from "vitest";
import { attachedAddresses, attachmentAt, typedLink } from "./attachments";

test.each([
  ["school.test", "https://school.test", "school.test"],
  ["school.test/notes/", "https://school.test/notes/", "school.test"],
  ["http://school.test/a/plan.pdf?v=2#top", "http://school.test/a/plan.pdf?v=2#top", "plan.pdf"],
  ["//school.test/%DA%A9%D8%A7%D8%B1", "https://school.test/%DA%A9%D8%A7%D8%B1", "کار"],
])("the typed link %s is kept as %s, called %s", (text, url, title) => {
  expect(typedLink(text)).toEqual({ type: "link", url, title });
});

test.each(["", "homework", "javascript:alert(1)//https://school.test", "see https://school.test"])(
  "%j is no link",
  (text) => expect(typedLink(text)).toBeUndefined(),
);

test("a post's attachments are shown whatever somebody has put there", () => {
  const text = JSON.stringify(["https://school.test/x/leaf.png?1", "notes/", 7]);
  expect(attachedAddresses(text).map(attachmentAt)).toEqual([
    { type: "png", url: "https://school.test/x/leaf.png?1", title: "leaf.png" },
    { type: "notes/", url: "notes/", title: "notes/" },
    { type: "7", url: "7", title: "7" },
  ]);
  expect([null, "", "{", "{}"].map(attachedAddresses)).toEqual([[], [], [], []]);
});
