import { afterEach, expect, test, vi } from "vitest";
import { followVideo } from "./video-players";

const told: unknown[] = [];
const follower = {
  played: () => told.push("played"),
  stopped: () => told.push("stopped"),
  measured: (seconds: number) => told.push(seconds),
};

const frame = document.createElement("iframe");
document.body.append(frame);
const load = (attribute: "src" | "srcdoc", value: string) =>
  new Promise((resolve) => {
    frame.onload = resolve;
    frame[attribute] = value;
  });
const follow = (address: string) => followVideo(address, () => frame, follower);

afterEach(() => {
  told.length = 0;
  globalThis.YT = globalThis.Vimeo = undefined;
});

test("a file's own player tells its length and whether it plays", async () => {
  await load("src", "/demo/content/growing.mp4");
  expect(await follow("/demo/content/growing.mp4")).toBe(true);
  const video = frame.contentDocument!.querySelector("video")!;
  video.muted = true;
  await video.play();
  await vi.waitFor(() => expect(told).toContain(10));
  video.pause();
  await vi.waitFor(() => expect(told.at(-1)).toBe("stopped"));
  expect(told).toContain("played");
});

test("the video sites' players are followed through their interfaces", async () => {
  const listeners: Record<string, () => void> = {};
  globalThis.Vimeo = {
    Player: class {
      on = (event: string, listener: () => void) => void (listeners[event] = listener);
      getDuration = async () => 61;
      getPaused = async () => true;
    },
  };
  expect(await follow("https://player.vimeo.com/video/1")).toBe(true);
  listeners.play();
  listeners.ended();
  await vi.waitFor(() => expect(told).toEqual([61, "played", "stopped"]));

  told.length = 0;
  let change: (event: { data: number }) => void;
  globalThis.YT = {
    Player: class {
      constructor(
        _frame: HTMLIFrameElement,
        { events }: { events: { onReady(): void; onStateChange: typeof change } },
      ) {
        change = events.onStateChange;
        setTimeout(events.onReady);
      }
      getDuration = () => 62;
      getPlayerState = () => 1;
    },
  };
  expect(await follow("https://www.youtube.com/embed/1")).toBe(true);
  // Somebody had pressed play before.
  await vi.waitFor(() => expect(told).toEqual(["played"]));
  change!({ data: 2 });
  await vi.waitFor(() => expect(told).toEqual(["played", "stopped", 62]), 3000);
});

test("what is no known player, or lets nobody look inside, is not followed", async () => {
  expect(await follow("https://elsewhere.example/watch")).toBe(false);
  await load("srcdoc", "no video");
  expect(await follow("https://elsewhere.example/film.mp4")).toBe(false);
  expect(told).toEqual([]);
});
