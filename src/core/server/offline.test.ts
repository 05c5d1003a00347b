import { expect, test, vi } from "vitest";
import { isConnected } from "./offline";

test("the console hears of the connection when it has changed", () => {
  const log = vi.spyOn(console, "log").mockImplementation(() => {});
  const answers = [true, true, false, false, true].map((onLine) => {
    vi.stubGlobal("navigator", { onLine });
    return isConnected();
  });
  expect(answers).toEqual([true, true, false, false, true]);
  expect(log.mock.calls.flat()).toEqual([
    expect.stringContaining("online"),
    expect.stringContaining("offline"),
    expect.stringContaining("online"),
  ]);
});
