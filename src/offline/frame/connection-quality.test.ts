import { afterEach, beforeEach, expect, test, vi } from "vitest";
import {
  connectionNews,
  probeConnectionQuality,
  stopProbing,
  type ConnectionQuality,
} from "./connection-quality";

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("location", { href: "https://school.test/learner/dashboard" });
});
afterEach(() => {
  stopProbing();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** Each request is answered after the next of these times; none stands for a lost connection. */
function answerAfter(...times: (number | undefined)[]) {
  const request = vi.fn(async () => {
    const time = times.shift();
    if (time === undefined) throw new TypeError("Failed to fetch");
    await new Promise((resolve) => setTimeout(resolve, time));
    return new Response();
  });
  vi.stubGlobal("fetch", request);
  return request;
}

test.each<[string, (number | undefined)[], ConnectionQuality[]]>([
  ["two quick replies", [200, 200], ["good"]],
  ["the second of two decides", [2000, 1200], ["good"]],
  ["slow", [1200, 2000], ["slow"]],
  ["lost, then hardly there", [undefined, 3500, 100, 100], ["unstable", "good"]],
  ["one odd reply", [100, undefined, 100, 100], ["good"]],
  [
    "bad until it is good",
    [undefined, undefined, undefined, undefined, 9, 9],
    ["no-bandwidth", "no-bandwidth", "good"],
  ],
])("watches the connection: %s", async (_, times, reports) => {
  const heard: ConnectionQuality[] = [];
  const count = times.length;
  const request = answerAfter(...times);
  probeConnectionQuality((quality) => heard.push(quality));
  probeConnectionQuality(() => expect.unreachable("two runs at once"));
  await vi.advanceTimersByTimeAsync(60_000);
  expect(heard).toEqual(reports);
  expect(request).toHaveBeenCalledTimes(count);
});

test("a run that was stopped reports nothing more and makes room for the next", async () => {
  answerAfter(100, 100, 100, 100);
  probeConnectionQuality(() => expect.unreachable("was stopped"));
  stopProbing();
  const report = vi.fn();
  probeConnectionQuality(report);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(report).toHaveBeenCalledExactlyOnceWith("good");
});

test("learners hear of changes, and of a lasting trouble once in 50 seconds", () => {
  const newsOf = connectionNews();
  const steps: [ConnectionQuality, ConnectionQuality | undefined][] = [
    ["good", undefined],
    ["slow", "slow"],
    ["slow", undefined],
    ["no-bandwidth", "no-bandwidth"],
    ["unstable", "good"],
    ["unstable", "unstable"],
    ["good", "good"],
    ["good", undefined],
    ["no-bandwidth", undefined],
    // Slow is no full recovery; it was told a moment ago.
    ["slow", undefined],
    ["good", undefined],
  ];
  for (const [quality, news] of steps) expect(newsOf(quality)).toBe(news);
  vi.advanceTimersByTime(50_001);
  expect(newsOf("slow")).toBe("slow");
});
