import { get } from "svelte/store";
import { expect, test, vi } from "vitest";
import { above } from "../above";
import { OFFLINE_TOKEN } from "../constants";
import { type Device, host, useHost } from "../host/host";
import { setUserStore } from "../stores";
import { onceSendable } from "./connectivity";
import { isAnsweredHere, isConnected, noteServer } from "./offline";

vi.mock("./connectivity", () => ({ checkInternet: vi.fn(), onceSendable: vi.fn() }));

test("a school's computer turns to the server once that knows who began without it", async () => {
  const browser = host;
  useHost({ ...host, device: {} as Device, shell: { send() {}, listen: () => () => {} } });
  setUserStore({ user_id: 2, auth_token: OFFLINE_TOKEN });
  noteServer(false);
  const signIn = (above.silentLogin = vi.fn(async () => false));
  const back = vi.mocked(onceSendable);
  back.mock.lastCall![0]();
  await vi.waitFor(() => expect(back, "A lost reply is waited for.").toHaveBeenCalledTimes(2));
  expect(get(isAnsweredHere)).toBe(true);

  signIn.mockResolvedValue(true);
  back.mock.lastCall![0]();
  expect(get(isAnsweredHere)).toBe(true);
  await vi.waitFor(() => expect(get(isAnsweredHere)).toBe(false));
  useHost(browser);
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
