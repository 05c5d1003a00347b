import { expect, test, vi } from "vitest";
import { transmit } from "./transport";

/** A request that nobody answers. */
class SilentRequest extends EventTarget {
  static last: SilentRequest;
  upload = new EventTarget();
  open = vi.fn();
  send = vi.fn();
  abort = vi.fn();
  constructor() {
    super();
    SilentRequest.last = this;
  }
}

const always = () => true;
const duringRestart = (seconds: number) => seconds < 10;
const afterAWhile = (seconds: number) => seconds > 30;

test.each([
  ["on a dead line", always, 0, 13],
  ["while its server restarts", duringRestart, 0, 120],
  ["on a line that dies under it", afterAWhile, 0, 43],
  ["with a picture on its way, which the question waits behind", always, 500_000, 63],
])("a silent request %s is given up in time", async (_, isDead, loaded, expected) => {
  vi.useFakeTimers();
  vi.stubGlobal("XMLHttpRequest", SilentRequest);
  const begin = Date.now();
  const seconds = () => (Date.now() - begin) / 1000;
  const isLineDead = async () => isDead(seconds());
  const sent = transmit({ method: "post", url: "", headers: {}, body: "{}", isLineDead });
  const given = sent.catch(() => seconds());
  const progress = Object.assign(new Event("progress"), { loaded });
  SilentRequest.last.upload.dispatchEvent(progress);
  await vi.advanceTimersByTimeAsync(150_000);
  expect(await given).toBe(expected);
  vi.useRealTimers();
});
