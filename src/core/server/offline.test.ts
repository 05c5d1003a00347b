import { get } from "svelte/store";
import { expect, test, vi } from "vitest";
import { above } from "../above";
import { OFFLINE_TOKEN } from "../constants";
import { type Device, host, useHost } from "../host/host";
import { setUserStore } from "../stores";
import { onceSendable } from "./connectivity";
import { isAnsweredHere, isConnected, noteServer } from "./offline";

vi.mock("./connectivity", () => ({ checkInternet: vi.fn(), onceSendable: vi.fn() }));

test("a session that began at a school's computer is made known to the server once that is back", () => {
  const browser = host;
  const introduce = (above.replaceToken = vi.fn(async () => true));
  useHost({ ...host, device: {} as Device, shell: { send() {}, listen: () => () => {} } });
  for (const auth_token of ["the server's", OFFLINE_TOKEN]) {
    setUserStore({ user_id: 2, auth_token });
    noteServer(false);
    vi.mocked(onceSendable).mock.lastCall![0]();
    expect(get(isAnsweredHere)).toBe(false);
  }
  expect(introduce).toHaveBeenCalledExactlyOnceWith(`Bearer ${OFFLINE_TOKEN}`, false);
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
