/*
 * Holds two replies back and releases them in the opposite order to their requests.
 */
import { expect, test } from "vitest";
import { latest } from "./latest";

test("a slow reply never replaces a newer one", async () => {
  const replies: Record<string, (rows: string) => void> = {};
  const load = latest(
    (text: string) => new Promise<string>((resolve) => (replies[text] = resolve)),
  );
  // This call holds number 1; the next raises the counter to 2.
  const first = load("fr");
  const second = load("frac");
  replies.frac("new");
  replies.fr("old");
  expect([await first, await second]).toEqual([undefined, "new"]);
});
