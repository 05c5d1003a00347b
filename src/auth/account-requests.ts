import { callWebAPI, type Sent } from "../core/server/api";
import type { Id } from "../core/records";
import { accepted, tellRefusal } from "./refusals";
import { answerTo } from "../core/server/lost-line";

/** What the pages of signing in, signing up and the settings ask of the server about codes. */

type PhoneCode = { phone_number: string; institution_id: Id; otp_request_type: string };
type Owner = { email: string; institution_id: Id };
type NewPassword = { user_id: Id; password: string };
type Verification = {
  institution_id: Id;
  /** 1 for an e-mail address, 2 for a phone number; the other one's fields are empty. */
  verification_type: 1 | 2;
  email_verification_id: Id;
  email_verification_code: string;
  phone_number: string;
  phone_number_otp: string;
  email?: string;
};

declare module "../core/server/api" {
  interface Operations {
    otp_send_forgot_password: { sends: Owner; gives: { user_id?: Id } };
    recover_password_from_otp: { sends: NewPassword & { otp: string }; gives: unknown };
    reset_password: { sends: NewPassword & { change_code: string }; gives: unknown };
    otp_mobile_send: { sends: PhoneCode; gives: unknown };
    email_verification_settings: {
      sends: Owner & { t_token: string; is_otp_verification: 1 };
      gives: unknown;
    };
    account_verification: { sends: Verification; gives: unknown };
  }
}

/** Its caller says what became of it. */
export const sendOtpForgetPassword = (fields: Owner) =>
  answerTo(callWebAPI("otp_send_forgot_password", fields));

/** Its caller says what became of it. */
export const recoverPasswordOtp = (fields: Sent<"recover_password_from_otp">) =>
  answerTo(callWebAPI("recover_password_from_otp", fields));

/** The same for a link from an e-mail. Its caller says what became of it. */
export const resetPassword = (fields: Sent<"reset_password">) =>
  answerTo(callWebAPI("reset_password", fields));

/** A refusal is told, and its reply is given all the same. */
export async function sendMobileOTP(fields: PhoneCode) {
  const reply = await answerTo(callWebAPI("otp_mobile_send", fields));
  if (reply) tellRefusal(reply);
  return reply;
}

export const emailSettingsVerification = (fields: Owner) =>
  accepted(
    callWebAPI("email_verification_settings", {
      ...fields,
      t_token: "token",
      is_otp_verification: 1,
    }),
  );

export const Accountverification = (fields: Verification) =>
  accepted(callWebAPI("account_verification", fields));
