import "../texts/english.fixture";
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { userStore } from "../core/stores";
import { configStore, type TenantConfig } from "../core/tenant";
import { savePersonalInfo } from "./profile-steps";
import {
  externalReuqestVerify,
  getValidationLink,
  otpMobileLogin,
  sendOTP,
  signupPhoneOTP,
  singUp_OTP,
  verifyOTP,
  verifySignupRequest,
} from "./sign-up-requests";

const { callWebAPI, navigate, showToast } = vi.hoisted(() => ({
  callWebAPI: vi.fn(),
  navigate: vi.fn(),
  showToast: vi.fn(),
}));
vi.mock("../core/router", () => ({ navigate }));
vi.mock("../core/toast", () => ({ showToast, withdrawFault: vi.fn() }));
vi.mock("../core/server/api", async (original) => ({ ...(await original<object>()), callWebAPI }));

const email = "zarmina@school.test";
const password = "digest";
const institution_id = "7";
const phone = { phone_number: "9370", otp: "123456", institution_id };
const google = { token: "t", email, login_type: 4 };
const name = { first_name: "Zarmina", last_name: "", domain_name: "school.test" };
const information = { full_name: "Zarmina" };

beforeEach(() => {
  vi.clearAllMocks();
  vi.stubGlobal("navigator", {});
  vi.stubGlobal("location", { hostname: "school.test", host: "school.test" });
  configStore.set({ config: [{ id: 7, is_b2c_enabled: 1 } as TenantConfig] });
});

/** Answers each operation with the data that is given for it. */
function serve(replies: Record<string, object>) {
  callWebAPI.mockImplementation(async (name) => ({ error_code: 0, data: replies[name] }));
}

/** What went out, with its fields alone. */
const requests = () =>
  callWebAPI.mock.calls.map(([name, fields]) => [name, { ...fields, isPressed: undefined }]);

const byKey = "No such user.";
const SYSTEM = "An unexpected error has occured.";
const INVALID = "Invalid OTP entered.";

test.each([
  ["getValidationLink", () => getValidationLink({ email, institution_id, t_Token: null }), byKey],
  ["sendOTP", () => sendOTP({ email, institution_id }), byKey],
  ["verifyOTP", () => verifyOTP({ email, otp: "1234" }), INVALID],
  ["otpMobileLogin", () => otpMobileLogin(phone), byKey],
  ["signupPhoneOTP", () => signupPhoneOTP(phone), byKey],
  ["singUp_OTP", () => singUp_OTP({ ...phone, email, password }, information), byKey],
  ["externalReuqestVerify", () => externalReuqestVerify({ ...google, ...name }), byKey],
  [
    "verifySignupRequest",
    () => verifySignupRequest({ index: 1, change_code: "c", password }),
    SYSTEM,
  ],
])("%s tells why it was refused, and nothing follows", async (_, request, message) => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const refused = [
    { error_code: -10, error_message: byKey },
    { error_code: -4, error_message: byKey },
  ];
  for (const reply of refused) callWebAPI.mockResolvedValueOnce(reply);
  for (let time = 0; time < refused.length; time++) await request();
  const told = showToast.mock.calls.map(([text]) => text);
  expect(told).toEqual([message, SYSTEM].map((text) => expect.stringContaining(text)));
  expect(callWebAPI).toHaveBeenCalledTimes(refused.length);
  expect(navigate).not.toHaveBeenCalled();
});

const link = { index: 1, change_code: "c", password };

test.each([
  ["a link", () => verifySignupRequest(link, undefined, email), "signup_request_verify"],
  ["a code", () => singUp_OTP({ ...phone, email, password }, information), "otp_create_user"],
  [
    "the word of Google",
    () => externalReuqestVerify({ ...google, ...name }),
    "signup_external_request_verify",
  ],
])("an account that %s has made lets its owner in without a reply", async (_, create, lost) => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  const user = { user_id: 3, active_role: "learner" };
  callWebAPI.mockImplementation(async (name) => {
    if (name === lost) throw new Error("lost");
    return { error_code: 0, data: user };
  });
  await create();
  expect(get(userStore)).toMatchObject(user);
  expect(showToast).not.toHaveBeenCalled();
});

test("a link whose reply was lost leads to the sign-in when it is refused then", async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  callWebAPI.mockRejectedValueOnce(new Error("lost"));
  expect(await verifySignupRequest(link)).toBe(false);
  expect(navigate).not.toHaveBeenCalled();
  callWebAPI.mockResolvedValueOnce({ error_code: -2, error_message: byKey });
  expect(await verifySignupRequest(link)).toBe(true);
  expect(navigate).toHaveBeenCalledExactlyOnceWith("/login");
});

test("a new account is signed in by its password, or by its identity", async () => {
  const user = { user_id: 3, active_role: "learner" };
  serve({ signup_request_verify: { email }, loginMain: user, login_external: user });
  await verifySignupRequest(link);
  expect(requests().at(-1)).toEqual(["loginMain", { username: email, password }]);
  expect(get(userStore)).toEqual({ ...user, isB2CUser: 1, isSocialLogin: false });

  await externalReuqestVerify({ ...google, ...name });
  expect(requests().at(-1)).toEqual(["login_external", google]);
  expect(get(userStore)).toEqual({ ...user, isB2CUser: 1, isSocialLogin: true });
  expect(navigate.mock.calls).toEqual(Array(2).fill(["/signup/info", { replace: true }]));
});

test("on the partner brand's hosts the sign-up is also the profile", async () => {
  vi.stubGlobal("location", { hostname: "app.halvex.example", host: "app.halvex.example" });
  serve({
    otp_create_user: { email },
    loginMain: { user_id: 3, active_role: "learner" },
    save_personal_info: { ...information, profile_completion_step: 2 },
    save_educational_info: { result: { profile_completion_step: 3 } },
  });
  await singUp_OTP({ ...phone, email, password }, information);
  await vi.waitFor(() => expect(navigate.mock.lastCall?.[0]).toBe("/learner/dashboard"));
  expect(requests().slice(2)).toEqual([
    ["save_personal_info", information],
    ["save_educational_info", { grade: "GCSE", metadata: "{}" }],
  ]);
  expect(get(userStore)).toMatchObject({
    ...information,
    profile_completion_step: 3,
    metadata: '{"learner":{"grade":"GCSE"}}',
  });
  expect(showToast).not.toHaveBeenCalled();
});

test.each([
  ["loginMain", "/login"],
  ["save_personal_info", "/signup/info"],
  ["save_educational_info", "/signup/info"],
])("a new account without a reply to %s goes on at %s", async (lost, address) => {
  vi.stubGlobal("location", { hostname: "app.halvex.example", host: "app.halvex.example" });
  const replies: Record<string, object> = {
    signup_request_verify: { email },
    loginMain: { user_id: 3, active_role: "learner", profile_completion_step: 1 },
    save_personal_info: { ...information, profile_completion_step: 2 },
  };
  callWebAPI.mockImplementation(async (name) => {
    if (name === lost) throw new Error("lost");
    return { error_code: 0, data: replies[name] };
  });
  await verifySignupRequest(link, () => savePersonalInfo(information));
  expect(navigate.mock.calls.map(([to]) => to)).toEqual([address]);
});
