import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-svelte";
import FullScreenFrame from "./FullScreenFrame.svelte";

const isShown = () => document.querySelector("iframe") !== null;

function say(data: string, origin = location.origin) {
  dispatchEvent(new MessageEvent("message", { data, origin }));
  return new Promise((resolve) => setTimeout(resolve));
}

test("a page is closed when it asks for that, not when something picked is called so", async () => {
  const callback = vi.fn();
  render(FullScreenFrame, { src: "about:blank", visible: true, callback });
  const reply = { message: "picked", data: [{ title: "Enclosed shapes" }] };
  await say(JSON.stringify(reply), "https://elsewhere.test");
  expect(callback).not.toHaveBeenCalled();
  await say(JSON.stringify(reply));
  expect(callback).toHaveBeenLastCalledWith(reply);
  expect(isShown()).toBe(true);

  const last = { message: "close", data: [] };
  await say(JSON.stringify(last));
  expect(callback).toHaveBeenLastCalledWith(last);
  expect(isShown()).toBe(false);
});

test("a plain text with that word closes the page, too", async () => {
  const callback = vi.fn();
  render(FullScreenFrame, { src: "about:blank", visible: true, callback });
  await say("close-cms");
  expect(isShown()).toBe(false);
  expect(callback).not.toHaveBeenCalled();
});

test("a page that the line doesn't bring leaves the window to those who wanted it", async () => {
  vi.spyOn(window, "fetch").mockRejectedValueOnce(new TypeError("no line"));
  render(FullScreenFrame, { src: "about:blank", visible: true });
  await expect.element(page.getByText("Unable to connect to the server")).toBeVisible();
  expect(isShown()).toBe(false);
});
