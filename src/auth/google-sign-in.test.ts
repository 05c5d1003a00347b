import "../texts/english.fixture";
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { type GoogleAccount, host, useHost } from "../core/host/host";
import type { UserSession } from "../core/records";
import { userStore } from "../core/stores";
import { configStore, type TenantConfig } from "../core/tenant";
import { googleLoginforApp } from "./google-sign-in";

const { callWebAPI, navigate } = vi.hoisted(() => ({ callWebAPI: vi.fn(), navigate: vi.fn() }));
vi.mock("../core/router", () => ({ navigate }));
vi.mock("../core/server/api", async (original) => ({ ...(await original<object>()), callWebAPI }));

const own: UserSession = { user_id: 3, email: "zarmina@school.test", active_role: "learner" };
const account = { email: own.email!, id_token: "fresh" };

/** The phone's answer, and the user whom the server knows by the token it is sent. */
function serve(answer: GoogleAccount | Error, user_id: number) {
  const signIn = async () => {
    if (answer instanceof Error) throw answer;
    return answer;
  };
  useHost({ ...host, google: { signIn, signOut: async () => {} } });
  callWebAPI.mockResolvedValue({ error_code: 0, data: { ...own, user_id, auth_token: "new" } });
}

beforeEach(() => {
  vi.clearAllMocks();
  vi.spyOn(console, "warn").mockImplementation(() => {});
  vi.spyOn(console, "log").mockImplementation(() => {});
  vi.stubGlobal("location", { hostname: "school.test" });
  vi.stubGlobal("fetch", async () => new Response());
  configStore.set({ config: [{ id: 7 } as TenantConfig] });
});

test.each([
  ["the user's own account", account, {}, 3, "fresh", "new"],
  ["somebody else's account", account, {}, 4, "fresh", undefined],
  ["no account, but an earlier token", new Error(), { google_token: "kept" }, 3, "kept", "new"],
  ["nothing", new Error(), {}, 3, undefined, undefined],
])("a session is renewed by %s", async (_, answer, fields, user_id, sent, auth_token) => {
  userStore.set({ ...own, ...fields });
  serve(answer, user_id);
  const onDone = vi.fn();
  await googleLoginforApp({ onDone });
  expect(callWebAPI.mock.lastCall?.[1].token).toBe(sent);
  expect(get(userStore).auth_token).toBe(auth_token);
  expect(onDone).toHaveBeenCalledTimes(auth_token ? 1 : 0);
  expect(navigate.mock.calls).toEqual(auth_token ? [] : [["/login"]]);
});

test("without a line nobody is refused", async () => {
  userStore.set({ ...own, auth_token: "old" });
  serve(new Error(), 3);
  vi.stubGlobal("fetch", async () => Promise.reject(new TypeError()));
  expect(await googleLoginforApp({ onDone: vi.fn() })).toBe(false);
  expect(get(userStore).auth_token).toBe("old");
});

test("a refusal for which nobody waits leads nobody to the sign-up", async () => {
  userStore.set({ ...own, auth_token: "old" });
  serve(account, 3);
  callWebAPI.mockResolvedValue({ error_code: -1, data: {} });
  await googleLoginforApp({ onDone: vi.fn() });
  expect(navigate).not.toHaveBeenCalled();
  expect(get(userStore).auth_token).toBe("old");
});

test("whoever signs out while their role is switched stays signed out", async () => {
  userStore.set({ ...own, active_role: "teacher" });
  serve(account, 3);
  callWebAPI.mockImplementation(async (name) => {
    if (name === "switch_role") userStore.set({});
    return { error_code: 0, data: { ...own, auth_token: "new" } };
  });
  const onDone = vi.fn();
  await googleLoginforApp({ onDone });
  expect(onDone).not.toHaveBeenCalled();
  expect(get(userStore)).toEqual({});
});

test("whoever gives up choosing an account stays where they are", async () => {
  serve(new Error(), 3);
  await googleLoginforApp();
  expect(callWebAPI).not.toHaveBeenCalled();
  expect(navigate).not.toHaveBeenCalled();
});
