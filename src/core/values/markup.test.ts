import { expect, test } from "vitest";
import { convertHtmlEntities, makeURLClickableInText, unEscape } from "./markup";
import { LandingPageTextFormatter } from "./text";

test("entities that follow the ampersand in the order are decoded twice", () => {
  expect(convertHtmlEntities("&amp;lt; &amp;quot; &nbsp;&copy;")).toBe('&lt; "  ©');
  expect(unEscape("&amp;lt;p&gt;&#39;")).toBe("&lt;p>'");
});

const link = (href: string, text = href) =>
  `<a href="${href}" target="_blank" rel="noopener">${text}</a>`;

test.each([
  ["see https://a.test/x?b=1&amp;c=2 now", `see ${link("https://a.test/x?b=1&amp;c=2")} now`],
  ["WWW.a.test and www.a", `${link("http://WWW.a.test", "WWW.a.test")} and www.a`],
  ["xhttp://a.test", "xhttp://a.test"],
  ['http://a.test/"onclick="x', link("http://a.test/&quot;onclick=&quot;x")],
  ["http://a.test/<b>", link("http://a.test/&lt;b&gt;")],
])("the addresses in %j become links", (text, markup) => {
  expect(makeURLClickableInText(text)).toBe(markup);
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
