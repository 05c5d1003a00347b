import { beforeEach, expect, test, vi } from "vitest";
import { above } from "../above";
import { callWebAPI, type Sent } from "./api";
import { askForRows, lookUp } from "./ask";
import { API_SERVICE } from "./service";
import { type ApiRequest, RequestFailure } from "./transport";
import { letDeviceAnswer } from "./answering.fixture";
import { noteServer } from "./offline";
import { gateway } from "./gateway-state";
import { host, useHost } from "../host/host";
import { LanguageStore } from "../language";
import { logoutUser } from "../session/session";
import { temporaryUserStore, userStore } from "../stores";

const sent: ApiRequest[] = [];

beforeEach(() => {
  sent.length = 0;
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.spyOn(API_SERVICE, "request").mockImplementation(async (request) => {
    sent.push(request);
    return { error_code: 0, data: [] as never };
  });
  userStore.set({ user_id: 7, auth_token: "mine", active_role: "learner" });
  LanguageStore.set({ currentSystemLanguage: "dari", currentSystemLanguageValue: 2 });
});

test("an operation carries the headers that its entry and its caller ask for", async () => {
  await callWebAPI("classes");
  await callWebAPI("loginMain", { username: "a", password: "b" });
  await callWebAPI("upload", { file: new File([], "a") });
  await callWebAPI("refresh_token", { customHeader: { Authorization: "Bearer refresh" } });
  await callWebAPI("classes");
  const full = { Authorization: "Bearer mine", language: 2 };
  expect(sent.map(({ header }) => header)).toEqual([
    full,
    { language: 2 },
    { ...full, Content_Type: "multipart/form-data" },
    { Authorization: "Bearer refresh" },
    full,
  ]);
  expect(sent[3].params).toEqual({});
});

test("the caller can turn the loader off but not on, and muting on but not off", async () => {
  await callWebAPI("switch_role", { role: "teacher", isMute: true, showLoader: false });
  await callWebAPI("classes", { showLoader: true });
  await callWebAPI("refresh_token", { isMute: false });
  expect(sent.map(({ isLoader, isMute }) => [isLoader, isMute])).toEqual([
    [false, true],
    [false, false],
    [false, true],
  ]);
});

test("a call without a required field is not sent, and the console sees no values", async () => {
  const secret = "digest-of-a-password";
  const forgetful = { password: secret } as Sent<"loginMain">;
  await expect(callWebAPI("loginMain", forgetful)).rejects.toThrow('"username"');
  expect(sent).toEqual([]);
  expect(JSON.stringify(vi.mocked(console.error).mock.calls)).not.toContain(secret);
  await callWebAPI("loginMain", { username: "", password: "" });
  expect(sent).toHaveLength(1);
});

test("in offline mode the local database answers, unless the server is asked for", async () => {
  const asked: ApiRequest[] = [];
  let arrive = () => {};
  above.loadOfflineModules = vi.fn(async () => {
    await new Promise<void>((resolve) => (arrive = resolve));
    return {
      async offlineAPIHandler(request: ApiRequest) {
        asked.push(request);
        return { error_code: 0, data: ["local"] };
      },
    };
  });
  noteServer(false);
  await callWebAPI("classes");
  expect(sent).toHaveLength(1);

  letDeviceAnswer(true);
  const fields = {};
  const early = callWebAPI("classes", fields);
  arrive();
  expect((await early).data).toEqual(["local"]);
  expect(asked[0].params.user_data).toMatchObject({ user_id: 7, prole: 0 });
  await callWebAPI("classes", { ...fields, isForcedOnline: true });
  await lookUp("classes", fields);
  expect(sent.map(({ params }) => "user_data" in params)).toEqual([false, false, false]);
  expect(above.loadOfflineModules).toHaveBeenCalledOnce();
  letDeviceAnswer(false);
});

test("what is asked of a server that is out of reach comes from the phone that knows it", async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  vi.mocked(API_SERVICE.request).mockRejectedValue(new RequestFailure());
  useHost({ ...host, device: undefined });
  expect(await askForRows("classes")).toBeUndefined();
  above.loadOfflineModules ??= async () => ({
    offlineAPIHandler: async () => ({ error_code: 0, data: ["local"] }),
  });
  letDeviceAnswer(false);
  vi.stubGlobal("fetch", () => Promise.reject(new TypeError("There is no line.")));
  expect(await askForRows("classes")).toEqual(["local"]);
  letDeviceAnswer(false);
});

test("a session opened from a link goes before the stored one until the sign-out", async () => {
  temporaryUserStore.set({ auth_token: "from a link", active_role: "campusadmin" });
  expect(gateway.header.Authorization).toBe("Bearer from a link");
  logoutUser();
  userStore.set({ auth_token: "somebody else's" });
  expect(gateway.header.Authorization).toBe("Bearer somebody else's");
});
