import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { get } from "svelte/store";
import { clickerStatusStore } from "../clickers/clicker-status";
import { tryClickerConnection } from "./classroom/clickers";
import { followClickers } from "./phone/clickers";

const post = vi.spyOn(parent, "postMessage").mockImplementation(() => {});
const pressed = () => JSON.parse(post.mock.lastCall![0]).data;

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test("a phone looks for clickers until they are connected, and tells what is pressed", () => {
  const listenToClickers = vi.fn();
  vi.stubGlobal("phoneShell", { listenToClickers });
  followClickers();
  vi.advanceTimersByTime(12_000);
  expect(listenToClickers).toHaveBeenCalledTimes(2);
  const [report] = listenToClickers.mock.lastCall!;

  report("connected: 1");
  vi.advanceTimersByTime(12_000);
  expect(listenToClickers).toHaveBeenCalledTimes(2);
  report("key|17|C");
  expect(pressed()).toEqual({ clicker_id: "17", option: 3 });
  report("key|17|E");
  expect(pressed()).toEqual({ clicker_id: "17", option: "E" });

  report("connected: 0");
  vi.advanceTimersByTime(6000);
  expect(listenToClickers).toHaveBeenCalledTimes(3);
  expect(document.body.textContent).toContain("A clicker device has been disconnected.");
});

test("a classroom's browser follows the clicker bridge, and comes back to it", () => {
  const sockets: EventTarget[] = [];
  vi.stubGlobal(
    "WebSocket",
    class extends EventTarget {
      constructor() {
        super();
        sockets.push(this);
      }
    },
  );
  const hear = (message: object) =>
    sockets.at(-1)!.dispatchEvent(new MessageEvent("message", { data: JSON.stringify(message) }));
  const status = () => Object.values(get(clickerStatusStore));

  tryClickerConnection();
  tryClickerConnection();
  expect(sockets).toHaveLength(1);
  sockets[0].dispatchEvent(new Event("open"));
  expect(status()).toEqual([false, true]);
  hear({ connected: true });
  expect(status()).toEqual([true, true]);
  hear({ key_id: 5, button_id: "B" });
  expect(pressed()).toEqual({ clicker_id: 5, option: 2 });
  hear({ key_id: 5, button_id: "E" });
  expect(pressed()).toEqual({ clicker_id: 5 });

  sockets[0].dispatchEvent(new Event("close"));
  expect(status()).toEqual([false, false]);
  vi.advanceTimersByTime(4999);
  expect(sockets).toHaveLength(1);
  vi.advanceTimersByTime(1);
  expect(sockets).toHaveLength(2);
});
