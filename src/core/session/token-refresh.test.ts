import dayjs from "dayjs";
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { above } from "../above";
import { OFFLINE_TOKEN } from "../constants";
import { type Device, host, useHost } from "../host/host";
import { local as storage } from "../persist";
import { API_SERVICE } from "../server/service";
import { updateUserStore, userStore } from "../stores";
import { keepTokenFresh, refreshSettled } from "./token-refresh";

const navigate = vi.hoisted(() => vi.fn());
vi.mock("../router", () => ({ navigate }));

const request = vi.spyOn(API_SERVICE, "request");
const local = (minutes: number) => dayjs().add(minutes, "minute").format("YYYY-MM-DD HH:mm");
const utc = (minutes: number) => dayjs.utc().add(minutes, "minute").format("YYYY-MM-DD HH:mm:ss");
const user = { user_id: 1, active_role: "learner", auth_token: "old", refresh_token: "refresh" };

let answer: (data: unknown) => void = () => {};

beforeEach(async () => {
  answer(null);
  await refreshSettled();
  userStore.set({});
  request
    .mockReset()
    .mockImplementation(
      () =>
        new Promise(
          (resolve) => (answer = (data) => resolve({ error_code: 0, data: data as never })),
        ),
    );
});

let comeBack = () => {};
let waitLong = () => {};
// Nobody waits for a pause.
vi.stubGlobal("setTimeout", setImmediate);
vi.stubGlobal("setInterval", (run: () => void) => (waitLong = run));
vi.stubGlobal("addEventListener", (_: string, hear: () => void) => (comeBack = hear));
const hasFocus = vi.fn(() => true);
vi.stubGlobal("document", { hasFocus });
keepTokenFresh();

test("the clock renews the tokens of whoever has signed in since the start", () => {
  userStore.set({ ...user, token_exp: utc(60) });
  waitLong();
  expect(request.mock.lastCall?.[0].header.Authorization).toBe("Bearer refresh");
});

test("a token that ran out while the machine slept is refreshed when its user is back", () => {
  userStore.set({ ...user, token_exp: utc(60) });
  comeBack();
  expect(request).not.toHaveBeenCalled();
  vi.useFakeTimers({ now: Date.now() + 90 * 60_000, toFake: ["Date"] });
  hasFocus.mockReturnValueOnce(false);
  comeBack();
  expect(request).not.toHaveBeenCalled();
  comeBack();
  vi.useRealTimers();
  expect(request).toHaveBeenCalledOnce();
});

test.each([
  ["29 minutes before the end", { token_exp: utc(29.9) }, 1],
  ["with half an hour to go", { token_exp: utc(31) }, 0],
  ["after the end", { token_exp: utc(-90) }, 1],
  ["4 minutes after the last refresh", { token_exp: utc(5), storage_time: local(-3) }, 0],
  ["6 minutes after the last refresh", { token_exp: utc(5), storage_time: local(-6) }, 1],
  ["of a session without the server", { token_exp: "" }, 0],
])("refreshes the token %s", (_, fields, times) => {
  userStore.set({ ...user, ...fields });
  expect(request).toHaveBeenCalledTimes(times);
});

const fresh = { auth_token: "new", refresh_token: "next", token_exp: utc(60) };

test.each([
  ["keeps the session", {}, "new"],
  ["is dropped after a sign-out", { auth_token: undefined }, undefined],
  ["is dropped after another user's sign-in", { user_id: 2, auth_token: "theirs" }, "theirs"],
  ["is dropped after a role switch", { active_role: "teacher", auth_token: "other" }, "other"],
])("the reply %s", async (_, meanwhile, token) => {
  userStore.set({ ...user, token_exp: utc(5) });
  const reply = answer;
  userStore.update((value) => ({ ...value, ...meanwhile }));
  reply(fresh);
  await vi.waitFor(() => expect(get(userStore).auth_token).toBe(token));
  await new Promise((resolve) => setTimeout(resolve));
  expect(get(userStore).auth_token).toBe(token);
});

const refused = { error_code: -1 };

test("a refused renewal takes nobody away, and whoever then waits for an answer signs in anew", async () => {
  userStore.set({ ...user, token_exp: utc(5) });
  answer(refused);
  await refreshSettled();
  await above.replaceToken!("Bearer old", false);
  expect(get(userStore).auth_token).toBe("old");
  expect(navigate).not.toHaveBeenCalled();
  await above.replaceToken!("Bearer old", true);
  expect(get(userStore)).toEqual({});
  expect(navigate).toHaveBeenCalledExactlyOnceWith("/login");
  expect(request).toHaveBeenCalledOnce();
});

test("a device signs in by itself", async () => {
  const browser = host;
  useHost({ ...host, device: {} as Device });
  above.silentLogin = async () => {
    updateUserStore({ auth_token: "by the device" });
    return true;
  };
  userStore.set({ ...user, refresh_token: "" });
  await above.replaceToken!("Bearer old", false);
  expect(get(userStore).auth_token).toBe("by the device");

  // Of this one it knows no password.
  above.silentLogin = async () => true;
  userStore.set({ ...user, refresh_token: "" });
  await Promise.all([false, true].map((isAwaited) => above.replaceToken!("Bearer old", isAwaited)));
  expect(get(userStore)).toEqual({});
  useHost(browser);
});

test("a full storage keeps nobody from new tokens", async () => {
  const write = vi.spyOn(storage, "setItem").mockImplementation(() => {
    throw new Error("QuotaExceededError");
  });
  userStore.set({ ...user, token_exp: utc(5) });
  answer(fresh);
  await refreshSettled();
  write.mockRestore();
  expect(get(userStore).auth_token).toBe("new");
});

test("a token is used once, and its refusal says nothing of the next one", async () => {
  userStore.set({ ...user, token_exp: utc(5) });
  userStore.update((value) => ({ ...value, full_name: "Zarmina" }));
  expect(request).toHaveBeenCalledOnce();
  userStore.update((value) => ({ ...value, ...fresh }));
  answer(refused);
  await refreshSettled();
  expect(get(userStore).auth_token).toBe("new");
});

test.each([
  ["renewed goes on with its tokens", { ...user, ...fresh }, refused, fresh],
  ["ended is not stored again", {}, { ...fresh, auth_token: "late" }, { auth_token: "old" }],
])("a session that another window has %s", async (_, stored, data, result) => {
  userStore.set({ ...user, token_exp: utc(5) });
  const read = vi.spyOn(storage, "getItem").mockReturnValue(JSON.stringify(stored));
  answer(data);
  await refreshSettled();
  read.mockRestore();
  expect(get(userStore)).toMatchObject(result);
});

test("a session that was opened without the server has no token to refresh", () => {
  const tokens = { auth_token: OFFLINE_TOKEN, refresh_token: OFFLINE_TOKEN, token_exp: "" };
  userStore.set({ ...user, ...tokens });
  waitLong();
  expect(request).not.toHaveBeenCalled();
});
