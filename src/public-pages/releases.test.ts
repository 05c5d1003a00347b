/*
 * Checks how release feeds and notes are read, with the global fetch replaced by a mock, so
 * nothing goes over the network. Each test sets the reply before it calls the reader.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { readReleaseFeed, readReleaseNotes } from "./releases";

const BASE = "https://files.example/desktop-releases/";
const fetched = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.stubGlobal("fetch", fetched);
  vi.spyOn(console, "error").mockReturnValue();
});
afterEach(() => void vi.unstubAllGlobals());

// The first match wins, so "version: 9" is passed over. A date without quotes isn't recognised and
// gives undefined.
test.each([
  [
    "version: 3.2.1\npath: setup-3.2.1.exe\nversion: 9\nreleaseDate: '2024-03-05T12:00:00.000Z'\n",
    { version: "3.2.1", path: `${BASE}setup-3.2.1.exe`, releaseDate: "Tue Mar 05 2024" },
  ],
  ["releaseDate: 2024-03-05", { version: "", path: "", releaseDate: undefined }],
])("a feed tells of the newest release: %j", async (feed, release) => {
  fetched.mockResolvedValue(new Response(feed));
  expect(await readReleaseFeed(BASE)).toEqual(release);
  expect(fetched).toHaveBeenCalledWith(`${BASE}latest.yml`);
});

test("a page that says what went wrong is neither a feed nor notes", async () => {
  // A response's body can be read only once, so each of the two calls gets a new one.
  fetched.mockImplementation(async () => new Response("version: 404", { status: 404 }));
  expect(await readReleaseFeed(BASE)).toBeUndefined();
  await expect(readReleaseNotes(BASE)).rejects.toThrow();
});

test("notes are the same with every kind of line end", async () => {
  const notes = "# 3.2\n\n- ~~old~~ **new**\n- more\n\n```\nline 1\nline 2\n```\n";
  fetched.mockResolvedValueOnce(new Response(notes));
  const markup = await readReleaseNotes(BASE);
  expect(markup).toContain("<del>old</del> <strong>new</strong>");
  fetched.mockResolvedValueOnce(new Response(notes.replaceAll("\n", "\r\n")));
  expect(await readReleaseNotes(BASE)).toBe(markup);
});
