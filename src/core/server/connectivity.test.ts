import { expect, test, vi } from "vitest";
import { onceSendable } from "./connectivity";

test("what got no reply goes out again after a pause, however many wait", async () => {
  vi.useFakeTimers();
  vi.spyOn(console, "log").mockImplementation(() => {});
  const answer = () => new Promise((resolve) => setTimeout(resolve, 100, new Response()));
  vi.stubGlobal("fetch", answer);
  let sent = 0;
  for (const lostAfter of [0, 150, 300]) {
    const send = () => {
      sent++;
      setTimeout(() => onceSendable(send, Date.now()), lostAfter);
    };
    send();
  }
  await vi.advanceTimersByTimeAsync(12_000);
  expect(sent).toBe(9);
  vi.useRealTimers();
});
