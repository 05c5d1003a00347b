import { afterEach, expect, test, vi } from "vitest";
import { followableAddress, followVideo } from "./video-players";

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
    frame.removeAttribute("srcdoc");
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

test("a player that comes late is followed all the same, as long as its film is open", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  await load("srcdoc", "no video yet");
  let open: HTMLIFrameElement | null = frame;
  const following = followVideo("/film.mp4", () => open, follower);
  const closed = followVideo("/film.mp4", () => open && null, follower);
  await vi.advanceTimersByTimeAsync(60_000);
  frame.contentDocument!.body.innerHTML = "<video></video>";
  await vi.advanceTimersByTimeAsync(30_000);
  expect([await following, await closed]).toEqual([true, true]);
  frame.contentDocument!.querySelector("video")!.dispatchEvent(new Event("play"));
  expect(told).toEqual(["played"]);
  open = null;
  vi.useRealTimers();
});

test("a file from another host is followed through a page of the program", async () => {
  const own = `${location.origin}/demo/content/growing.mp4`;
  const site = "https://www.youtube.com/embed/1?about=film.mp4";
  expect([own, site].map(followableAddress)).toEqual([own, site]);

  const foreign = own.replace("localhost", "127.0.0.1");
  const address = followableAddress(foreign);
  await load("src", address);
  expect(await follow(address)).toBe(true);
  await vi.waitFor(() => expect(told).toContain(10));
});

test("what is no known player is not followed", async () => {
  expect(await follow("https://elsewhere.example/watch")).toBe(false);
});
