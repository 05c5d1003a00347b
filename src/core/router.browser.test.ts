import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { startRouter } from "./router";

startRouter();

const address = location.href;
const listeners = vi.fn();
let isLeftToBrowser = false;

beforeEach(() => {
  document.body.innerHTML = `<section><a>Link</a></section><h2 id="place">Place</h2>`;
  document.body.addEventListener("click", listeners);
});
afterEach(() => {
  document.body.removeEventListener("click", listeners);
  listeners.mockReset();
  history.replaceState(null, "", address);
});

/** Where a click on a link leads, the browser's own way excepted. */
async function press(href: string, heard?: (event: Event) => void): Promise<string> {
  const link = document.querySelector("a")!;
  link.setAttribute("href", href);
  link.parentElement!.addEventListener("click", (event) => heard?.(event));
  addEventListener(
    "click",
    (event) => {
      isLeftToBrowser = !event.defaultPrevented;
      if (isLeftToBrowser) event.preventDefault();
    },
    { capture: true, once: true },
  );
  link.dispatchEvent(new MouseEvent("click", { bubbles: true, cancelable: true }));
  await new Promise((resolve) => setTimeout(resolve));
  return location.pathname + location.search;
}

const here = location.pathname + location.search;

test.each([
  ["a page", "/learner/classes?a=b.pdf", "/learner/classes?a=b.pdf", false],
  ["no place", "#", here, false],
  ["a place on this page", "#place", here, false],
  ["a file of the program", "/sample_files/users.xlsx", here, true],
  ["another site", "https://school.test/learner", here, true],
])("a link to %s: %s", async (_, href, expected, isForBrowser) => {
  expect(await press(href)).toBe(expected);
  expect(isLeftToBrowser).toBe(isForBrowser);
});

test("an element around a link may keep its click to itself, or prevent it", async () => {
  let pathInHandler = "";
  const stop = (event: Event) => {
    event.stopPropagation();
    pathInHandler = location.pathname;
  };
  expect(await press("/teacher/classes", stop)).toBe("/teacher/classes");
  expect(listeners).not.toHaveBeenCalled();
  expect(pathInHandler).not.toBe("/teacher/classes");
  expect(await press("/teacher/settings", (event) => event.preventDefault())).not.toBe(
    "/teacher/settings",
  );
});
