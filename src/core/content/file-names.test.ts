import { expect, test } from "vitest";
import {
  extractPaths,
  getExtension,
  getFileExtension,
  getFileName,
  isPdfViewable,
  isViewAble,
  removeExtension,
} from "./file-names";

test("names and extensions", () => {
  expect(getFileExtension("a/b.c/report.PDF?x=1.5#top")).toBe("PDF");
  expect(getFileExtension("README")).toBe("README");
  expect(getFileName("https://school.test/a/b.pdf?x=/y")).toBe("b.pdf");
  expect(getFileName("https://school.test/")).toBe("school.test");
  expect(() => getFileName("/")).toThrow();
  expect([getExtension("notes.final.DOCX"), removeExtension("notes.final.DOCX")]).toEqual([
    ".DOCX",
    "notes.final",
  ]);
  expect([getExtension("notes"), removeExtension("notes")]).toEqual(["notes", ""]);
  expect(isViewAble("notes.final.DOCX")).toBeTruthy();
  expect(isPdfViewable("notes.final.DOCX")).toBeFalsy();
});

const files = ["https://a.test/1.png", "http://a.test/2.mp4"];

test.each([
  ["plain text", `see ${files[0]} and ${files[1]}, or ${files[0]}`, files],
  ["JSON without blanks", JSON.stringify({ a: files[0], b: [{ c: files[1] }] }), files],
  ["JSON with escaped slashes", `["${files.join('","').replaceAll("/", "\\/")}"]`, files],
  ["JSON inside JSON", JSON.stringify({ a: JSON.stringify(files) }), files],
  ["markup", `<img src="${files[0]}"><video src="${files[1]}"></video>`, files],
  ["the last ending of a run", "https://a.test/x.zip/y.pdfx", ["https://a.test/x.zip/y.pdf"]],
  ["other addresses", "https://a.test/page.html", []],
  ["nothing", undefined, []],
])("file addresses in %s", (_, text, paths) => expect(extractPaths(text)).toEqual(paths));
