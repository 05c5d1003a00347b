import { expect, test } from "vitest";
import { convertHtmlEntities, makeURLClickableInText, unEscape } from "./markup";
import { LandingPageTextFormatter } from "./text";

test("entities that follow the ampersand in the order are decoded twice", () => {
  expect(convertHtmlEntities("&amp;lt; &amp;quot; &nbsp;&copy;")).toBe('&lt; "  ©');
  expect(unEscape("&amp;lt;p&gt;&#39;")).toBe("&lt;p>'");
});

test.each([
  ["see https://a.test/x?b=1&c=2 now", { "https://a.test/x?b=1&c=2": "https://a.test/x?b=1&c=2" }],
  ["WWW.a.test and www.a", { "WWW.a.test": "http://WWW.a.test" }],
  [
    "http://a.test/<b>\nhttps://b.test",
    { "http://a.test/<b>": "http://a.test/<b>", "https://b.test": "https://b.test" },
  ],
  ["xhttp://a.test javascript:alert(1)", {}],
])("the addresses in %j become links", (text, links) => {
  const pieces = makeURLClickableInText(text);
  expect(pieces.map((piece) => piece.text).join("")).toBe(text);
  const linked = pieces.flatMap((piece) => (piece.href ? [[piece.text, piece.href]] : []));
  expect(Object.fromEntries(linked)).toEqual(links);
});

test.each([
  ["dari", "Salam\nall"],
  ["english", "Hello"],
  ["pashto", "<en>Hello</en><da>Salam\nall</da><en>Again</en>"],
  ["constructor", "<en>Hello</en><da>Salam\nall</da><en>Again</en>"],
])("a school's text in %s", (language, part) => {
  const text = "<en>Hello</en><da>Salam\nall</da><en>Again</en>";
  expect(LandingPageTextFormatter(text, language)).toBe(part);
});
