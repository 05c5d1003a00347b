import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { API_SERVICE } from "../../core/server/service";
import { OFFLINE_TOKEN } from "../../core/constants";
import { setUserStore, userStore } from "../../core/stores";
import { deviceData } from "../device-data";
import { hasServerSession, reloginWithSavedCredentials } from "./relogin";

const saved = { username: "mina", pwd: "digest" };
const request = vi.spyOn(API_SERVICE, "request");
const log = vi.spyOn(console, "error").mockImplementation(() => {});

beforeEach(() => {
  vi.clearAllMocks();
  setUserStore({ user_id: 7, auth_token: OFFLINE_TOKEN });
  vi.spyOn(deviceData, "getUserCredentails").mockResolvedValue(saved);
});

test.each([
  ["accepted", { error_code: 0, data: { user_id: 7, auth_token: "fresh" } }, true, [[true]]],
  ["refused", { error_code: -1, data: {} }, false, []],
  ["never answered", new Error(JSON.stringify(saved)), false, [[false]]],
])("saved credentials that are %s", async (_, answer, isSignedIn, calls) => {
  if (answer instanceof Error) request.mockRejectedValue(answer);
  else request.mockResolvedValue(answer as never);
  const callback = vi.fn();
  expect(await reloginWithSavedCredentials(7, callback)).toBe(isSignedIn);
  expect(callback.mock.calls).toEqual(calls);
  expect(get(userStore).auth_token).toBe(isSignedIn ? "fresh" : OFFLINE_TOKEN);
  expect(JSON.stringify(log.mock.calls)).not.toContain("digest");
});

test("nothing is asked without credentials, nor for a session that the server knows", async () => {
  vi.spyOn(deviceData, "getUserCredentails").mockResolvedValue("");
  expect(await hasServerSession()).toBe(false);
  setUserStore({ user_id: 7, auth_token: "known" });
  expect(await hasServerSession()).toBe(true);
  expect(request).not.toHaveBeenCalled();
});

test("a reply that comes when somebody else has signed in takes nobody's place", async () => {
  request.mockImplementation(async () => {
    setUserStore({ user_id: 8, auth_token: "theirs" });
    return { error_code: 0, data: { user_id: 7, auth_token: "fresh" } } as never;
  });
  expect(await reloginWithSavedCredentials(7)).toBe(false);
  expect(get(userStore)).toEqual({ user_id: 8, auth_token: "theirs" });
});
