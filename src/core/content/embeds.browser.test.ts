import { expect, test } from "vitest";
import { checkiFrameExists, getEmbedTagUrl, getIFrameSrc, htmlDecode } from "./embeds";
import { escapeMarkup, findEmptyElements } from "../values/markup";

const frame = (address: string) => `<iframe src="${address}"></iframe>`;
const video = "https://videos.test/embed/1?a=1&b=2";

test("a frame's address is read from stored markup", () => {
  const escaped = escapeMarkup(frame(video));
  expect(checkiFrameExists(escaped)).toBe(true);
  expect(getIFrameSrc(escaped)).toBe(video);
  expect(htmlDecode(escaped)).toBe(video);
  expect(getEmbedTagUrl(`<p>Watch</p>${frame(video)}`)).toBe(video);
  expect(getIFrameSrc("no markup")).toBeUndefined();
});

test("an address may contain the word iframe", () => {
  expect(getEmbedTagUrl("https://videos.test/iframe/1")).toBe("https://videos.test/iframe/1");
});

test("an address that would run as a script is none", () => {
  const markup = frame("javascript:alert(1)//http://videos.test");
  expect(getIFrameSrc(escapeMarkup(markup))).toBeUndefined();
  expect(htmlDecode(escapeMarkup(markup))).toBeUndefined();
  expect(getEmbedTagUrl(markup)).toBeUndefined();
  expect(getEmbedTagUrl("javascript:alert('iframe')")).toBeUndefined();
});

test("nothing in read markup runs", async () => {
  const markup = `<img src="data:," onerror="window.hasRun = true">${frame("")}`;
  getIFrameSrc(markup);
  getEmbedTagUrl(markup);
  htmlDecode(escapeMarkup(markup));
  findEmptyElements(markup);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(window).not.toHaveProperty("hasRun");
});

test("empty elements include those of the document", () => {
  const names = findEmptyElements("<p>Text</p><p> <b></b></p>").map(({ tagName }) => tagName);
  expect(names).toEqual(["HEAD", "B"]);
});
