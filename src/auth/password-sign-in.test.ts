import "../texts/english.fixture";
import { beforeEach, expect, test, vi } from "vitest";
import { UNKNOWN_HERE } from "../core/constants";
import { host, useHost } from "../core/host/host";
import type { TenantConfig } from "../core/tenant";
import { configStore } from "../core/tenant";
import { EDITION_HOSTS } from "../core/settings";
import { messageFor, signInWithPassword } from "./password-sign-in";

const { callWebAPI, completeSignIn, showToast } = vi.hoisted(() => ({
  callWebAPI: vi.fn(),
  completeSignIn: vi.fn(),
  showToast: vi.fn(),
}));
vi.mock("../core/server/api", () => ({ callWebAPI }));
vi.mock("../core/toast", () => ({ showToast }));
vi.mock("../core/server/connectivity", () => ({ checkInternet: async () => true }));
vi.stubGlobal("navigator", { onLine: true });
vi.mock("./complete-sign-in", () => ({ completeSignIn, roads: {} }));

beforeEach(() => vi.clearAllMocks());

test("the server gets a digest, and on the client organisation's hosts the institution", async () => {
  callWebAPI.mockResolvedValue({ error_code: 0, data: {} });
  configStore.set({ config: [{ id: 9 } as TenantConfig] });
  const request = {
    username: "zarmina",
    // SHA-256 of "abc"
    password: "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad",
    isForcedOnline: true,
    isMute: true,
  };
  await signInWithPassword("zarmina", "abc");
  expect(callWebAPI).toHaveBeenLastCalledWith("loginMain", request);

  vi.stubGlobal("location", { hostname: EDITION_HOSTS.varo[0] });
  await signInWithPassword("zarmina", "abc");
  expect(callWebAPI).toHaveBeenLastCalledWith("loginMain", { ...request, institution_id: 9 });
  expect(completeSignIn).toHaveBeenCalledTimes(2);
});

test.each([
  [-1, {}, "invalid_username_password"],
  [-10, {}, "wrong_institute_selected_message"],
  [UNKNOWN_HERE, {}, "user_no_data_offline"],
  [UNKNOWN_HERE, { isShared: true }, "unknown_on_school_computer"],
])("code %i on the machine %o: %s", (error_code, machine, text) => {
  useHost({ ...host, isShared: false, ...machine });
  expect(messageFor(error_code)).toBe(text);
});
