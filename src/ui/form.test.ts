/*
 * Sends a `Form` whose `send` rejects, once with the browser online and once offline, and expects
 * a free form and one toast with the matching text.
 */
import "../texts/english.fixture";
import { expect, test, vi } from "vitest";
import { Form } from "./form.svelte";

const showToast = vi.hoisted(() => vi.fn());
vi.mock("../core/toast", () => ({ showToast, withdrawFault: vi.fn() }));

test.each([
  ["a reply without what it should hold", true, "An unexpected error"],
  ["a part of the program that cannot be fetched", false, "Unable to connect"],
])("%s locks no form", async (_, onLine, told) => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.spyOn(console, "log").mockImplementation(() => {});
  vi.stubGlobal("navigator", { onLine });
  showToast.mockClear();
  const send = vi.fn(async () => Promise.reject(new TypeError()));
  const form = new Form({}, () => false, send);
  // The first call sets `isSending` before it first waits, so the second returns without reaching
  // `send`.
  await Promise.all([form.submit(), form.submit()]);
  expect(send).toHaveBeenCalledOnce();
  expect(form.isSending).toBe(false);
  expect(showToast).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(told));
});
