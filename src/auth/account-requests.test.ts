import { beforeEach, expect, test, vi } from "vitest";
import { API_SERVICE } from "../core/server/service";
import { Accountverification, sendMobileOTP } from "./account-requests";

const showToast = vi.hoisted(() => vi.fn());
vi.mock("../core/toast", () => ({ showToast, withdrawFault: vi.fn() }));
vi.mock("../core/language", async (original) => ({
  ...(await original<object>()),
  getLang: (key: string) => key,
}));

const request = vi.spyOn(API_SERVICE, "request");
beforeEach(() => {
  showToast.mockClear();
  vi.stubGlobal("navigator", { onLine: true });
});

const phone = { phone_number: "93700", institution_id: 1, otp_request_type: "phoneVerification" };
const verification = {
  institution_id: 1,
  verification_type: 2,
  email_verification_id: 0,
  email_verification_code: "",
  phone_number: "93700",
  phone_number_otp: "1234",
} as const;

test.each([
  [0, "", []],
  [-10, "invalid_otp", ["invalid_otp"]],
  [-2, "", ["system_error"]],
  [-4, "invalid_otp", ["system_error"]],
])("a reply with %i and %j is told with %j", async (error_code, error_message, told) => {
  const reply = { error_code, error_message, data: {} as never };
  request.mockResolvedValue(reply);
  const given = error_code === 0 ? reply : undefined;
  expect(await sendMobileOTP(phone)).toEqual(given);
  expect(await Accountverification(verification)).toEqual(given);
  expect(showToast.mock.calls.map(([text]) => text)).toEqual([...told, ...told]);
});

test.each([
  ["a proved number", { phone_number: "93700", is_phone_number_verified: 1 }, true],
  ["another number", { phone_number: "93799", is_phone_number_verified: 1 }, false],
])("after a lost reply the profile tells of %s", async (_, profile, isProved) => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  request.mockImplementation(async ({ api }) => {
    if (api !== "user/profile") throw new Error("lost");
    return { error_code: 0, data: { result: [profile] } as never };
  });
  expect(Boolean(await Accountverification(verification))).toBe(isProved);
});
