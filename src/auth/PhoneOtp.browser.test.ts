import { afterEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-svelte";
import { API_SERVICE } from "../core/server/service";
import PhoneOtp from "./PhoneOtp.svelte";

const request = vi.spyOn(API_SERVICE, "request");
afterEach(() => request.mockReset());

const reply = (error_code: number, error_message = "") =>
  request.mockResolvedValueOnce({ error_code, error_message, data: {} as never });

test("a number is proved with the code, which can be sent again after a while", async () => {
  const verifycallBack = vi.fn();
  const phone_number = "93701234567";
  const type = "phoneVerification";
  const screen = render(PhoneOtp, { type, phone_number, enabledOtpScreen: true, verifycallBack });
  const resend = screen.getByRole("button", { name: "Resend" });
  const confirm = screen.getByRole("button", { name: "Confirm OTP" });

  reply(-2, "Wait for 20 seconds");
  await resend.click();
  await expect.element(screen.getByText("Wait for 20 seconds").first()).toBeVisible();
  await expect.element(resend).toBeEnabled();
  reply(0);
  await resend.click();
  await expect.element(resend).toHaveTextContent("Resend (30s)");
  await expect.element(resend).toBeDisabled();
  await expect.element(resend).toHaveTextContent("Resend (29s)");
  expect(request.mock.lastCall?.[0].params.otp_request_type).toBe("PhoneNumberVerify");

  await expect.element(confirm).toBeDisabled();
  await screen.getByRole("textbox").first().click();
  await userEvent.keyboard("111111");
  reply(-2, "invalid_otp");
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByText("Invalid OTP entered.").first()).toBeVisible();
  // Typed over the refused one.
  await expect.element(screen.getByRole("textbox").first()).toHaveFocus();
  await userEvent.keyboard("123456");
  reply(0);
  await confirm.click();
  await expect.element(confirm).not.toBeInTheDocument();
  expect(verifycallBack).toHaveBeenCalledOnce();
  expect(request.mock.lastCall?.[0].params).toMatchObject({
    verification_type: 2,
    phone_number,
    phone_number_otp: "123456",
    email_verification_code: "",
  });
});
