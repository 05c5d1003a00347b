import { expect, test, vi } from "vitest";
import { userStore } from "../../core/stores";
import { countPost, mayPost } from "./post-limit";

test("a learner waits a minute between two posts in one class", () => {
  vi.useFakeTimers({ now: new Date("2026-05-03T06:00:00Z") });
  userStore.set({ active_role: "learner" });
  countPost(501);
  expect([mayPost("501"), mayPost(502)]).toEqual([false, true]);
  userStore.set({ active_role: "teacher" });
  expect(mayPost(501)).toBe(true);
  countPost(502);
  userStore.set({ active_role: "learner" });
  expect(mayPost(502)).toBe(true);
  vi.advanceTimersByTime(60_000);
  expect(mayPost(501)).toBe(true);
  countPost(501);
  vi.setSystemTime("2026-05-02T06:00:00Z");
  expect(mayPost(501)).toBe(true);
});
