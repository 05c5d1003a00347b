import { beforeEach, expect, test, vi } from "vitest";
import { API_SERVICE } from "../core/server/service";
import { Accountverification, sendMobileOTP } from "./account-requests";

const showToast = vi.hoisted(() => vi.fn());
vi.mock("../core/toast", () => ({ showToast }));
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
  [-10, "invalid_otp", [["invalid_otp"]]],
  [-2, "", [["system_error"]]],
  [-4, "invalid_otp", [["system_error"]]],
])("a reply with %i and %j is told with %j", async (error_code, error_message, told) => {
  const reply = { error_code, error_message, data: {} as never };
  request.mockResolvedValue(reply);
  expect(await sendMobileOTP(phone)).toEqual(reply);
  expect(await Accountverification(verification)).toEqual(error_code < 0 ? undefined : reply);
  expect(showToast.mock.calls).toEqual([...told, ...told]);
});

test("a request that gets no reply ends", async () => {
  request.mockRejectedValue(new Error("lost"));
  expect(await sendMobileOTP(phone)).toBeUndefined();
  expect(await Accountverification(verification)).toBeUndefined();
});
