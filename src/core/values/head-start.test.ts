/*
 * Numbers every question asked, so an answer's number tells whether it was begun early or asked
 * anew.
 */
import { expect, test, vi } from "vitest";
import { headStart } from "./head-start";

test("an answer that was asked for early serves the next call for the same, and no later one", async () => {
  vi.useFakeTimers();
  let count = 0;
  const ask = headStart((name: string) => Promise.resolve(`${name} ${++count}`));
  ask.begin("a");
  expect([await ask("a"), await ask("a")]).toEqual(["a 1", "a 2"]);
  ask.begin("a");
  // Asking for "b" discards the early answer 3, so "a" is asked again.
  expect([await ask("b"), await ask("a")]).toEqual(["b 4", "a 5"]);
  ask.begin("a");
  vi.advanceTimersByTime(10_000);
  expect(await ask("a")).toBe("a 7");
});
