import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { host, useHost } from "../core/host/host";
import { watchMessages } from "./message-watch";

const own = host;
beforeEach(() => vi.useFakeTimers());
afterEach(() => useHost(own));

test("a code is taken out of the SMS that was waited for, and only then", async () => {
  const received: ((text: string) => void)[] = [];
  const messages = { next: () => new Promise<string>((resolve) => received.push(resolve)) };
  useHost({ ...own, messages });
  const found = vi.fn();
  const watch = watchMessages(found);
  const arrive = async (text: string) => {
    received.at(-1)!(text);
    await vi.runAllTimersAsync();
  };

  for (const text of ["Call 1234567 now", "Your code: 123456."]) {
    watch.start(1000);
    watch.start(1000);
    await vi.runAllTimersAsync();
    await arrive(text);
  }
  expect(received).toHaveLength(2);
  watch.start(1000);
  await vi.runAllTimersAsync();
  watch.stop();
  await arrive("Too late: 654321");
  expect(found.mock.calls).toEqual([["123456"]]);
});
