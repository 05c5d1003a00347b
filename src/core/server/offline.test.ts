import { get } from "svelte/store";
import { expect, test, vi } from "vitest";
import { internetStore, offlineStore } from "../stores";
import {
  deviceAnswers,
  isAnsweredHere,
  isConnected,
  letDeviceAnswer,
  setOfflineMode,
} from "./offline";

test("pages, calls and what is stored agree on who answers", () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  for (const isDevice of [true, false]) {
    letDeviceAnswer(isDevice);
    expect([get(deviceAnswers), get(isAnsweredHere)]).toEqual([isDevice, isDevice]);
    expect(get(offlineStore).offline_mode).toBe(isDevice);
    expect(get(internetStore)).toMatchObject({
      offlineModeAllowed: isDevice,
      internetStatus: !isDevice,
    });
  }
});

test("a desktop shell has the server answer as long as it can, with pages for the device's data", () => {
  letDeviceAnswer(true);
  setOfflineMode(false);
  expect([get(deviceAnswers), get(isAnsweredHere)]).toEqual([true, false]);
});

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
