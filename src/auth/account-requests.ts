import type { Id } from "../core/records";
import type { Sent } from "../core/server/api";
import { lookUp } from "../core/server/ask";
import { serverText, type TextOf, usualText } from "../core/server/refusals";
import { send } from "../core/server/send.svelte";
import { isPasswordOf } from "./try-sign-in";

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

export const sendOtpForgetPassword = (fields: Owner, refusal: TextOf = serverText) =>
  send("otp_send_forgot_password", fields, { refusal });

/** The code counts once: whoever sends it again has to find the new password in force. */
export const recoverPasswordOtp = (fields: Sent<"recover_password_from_otp">, email: string) =>
  send("recover_password_from_otp", fields, {
    refusal: serverText,
    find: () => isPasswordOf(email, fields.password),
  });

/** The same for a link from an e-mail, which doesn't say whose it is. */
export const resetPassword = (fields: Sent<"reset_password">) =>
  send("reset_password", fields, { refusal: serverText });

export const sendMobileOTP = (fields: PhoneCode, refusal: TextOf = usualText) =>
  send("otp_mobile_send", fields, { refusal });

/** Codes above 0 come with words of their own. */
const contactRefusal: TextOf = (refused) =>
  (refused.error_code > 0 ? serverText : usualText)(refused);

export const emailSettingsVerification = (fields: Owner) =>
  send(
    "email_verification_settings",
    { ...fields, t_token: "token", is_otp_verification: 1 },
    { refusal: contactRefusal },
  );

/** A refused code is felt, too, where the device can do that. */
export const shake = () => navigator.vibrate?.([300, 100, 300]);

async function isProved({ verification_type, email, phone_number }: Verification) {
  const own = (await lookUp("user_profile", {})).result?.[0];
  return verification_type === 1
    ? Boolean(own?.is_email_verified) && own?.email === email
    : Boolean(own?.is_phone_number_verified) && own?.phone_number === phone_number;
}

export const Accountverification = (fields: Verification) =>
  send("account_verification", fields, {
    find: isProved,
    refusal(refused) {
      if (refused.error_code > 0 && fields.verification_type === 2) shake();
      return contactRefusal(refused);
    },
  });
