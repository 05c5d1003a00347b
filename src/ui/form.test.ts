import "../texts/english.fixture";
import { expect, test, vi } from "vitest";
import { RequestFailure } from "../core/server/transport";
import { Form } from "./form.svelte";

const showToast = vi.hoisted(() => vi.fn());
vi.mock("../core/toast", () => ({ showToast, withdrawFault: vi.fn() }));

test.each([
  ["a reply without what it should hold", true, new TypeError(), ["An unexpected error"]],
  ["a lost reply, of which the request has told", true, new RequestFailure(), []],
  ["a lost line", false, new RequestFailure(), ["Unable to connect"]],
])("%s locks no form", async (_, onLine, failure, told) => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.spyOn(console, "log").mockImplementation(() => {});
  vi.stubGlobal("navigator", { onLine });
  showToast.mockClear();
  const send = vi.fn(async () => Promise.reject(failure));
  const form = new Form({}, () => false, send);
  await Promise.all([form.submit(), form.submit()]);
  expect(send).toHaveBeenCalledOnce();
  expect(form.isSending).toBe(false);
  expect(showToast.mock.calls).toEqual(told.map((text) => [expect.stringContaining(text)]));
});
