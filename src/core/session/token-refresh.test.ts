import dayjs from "dayjs";
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { API_SERVICE } from "../server/service";
import { userStore } from "../stores";
import { keepTokenFresh } from "./token-refresh";

const request = vi.spyOn(API_SERVICE, "request");
const local = (minutes: number) => dayjs().add(minutes, "minute").format("YYYY-MM-DD HH:mm");
const utc = (minutes: number) => dayjs.utc().add(minutes, "minute").format("YYYY-MM-DD HH:mm:ss");
const user = { user_id: 1, active_role: "learner", auth_token: "old", refresh_token: "refresh" };

let answer: (data: unknown) => void;

beforeEach(() => {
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

keepTokenFresh();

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
])("the reply %s", async (_, meanwhile, token) => {
  userStore.set({ ...user, token_exp: utc(5) });
  const reply = answer;
  userStore.update((value) => ({ ...value, ...meanwhile }));
  reply(fresh);
  await vi.waitFor(() => expect(get(userStore).auth_token).toBe(token));
  await new Promise((resolve) => setTimeout(resolve));
  expect(get(userStore).auth_token).toBe(token);
});
