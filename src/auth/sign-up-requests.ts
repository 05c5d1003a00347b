import { getLang } from "../core/language";
import type { ApiReply, Id, UserSession } from "../core/records";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { callWebAPI, type Sent } from "../core/server/api";
import { completeSignIn, roads, type SignInOptions } from "./complete-sign-in";
import { type PersonalInfo, savePersonalInfo } from "./profile-steps";
import { namesText, usualText } from "../core/server/refusals";
import { accepted, shake, tellRefusal } from "./refusals";
import { answerTo } from "../core/server/lost-line";

/**
 * How new accounts are made and signed in. Passwords arrive here as the digest of what was typed.
 * What follows a sign-up is the profile; on the partner brand's hosts `onSignedUp` takes its place.
 */

/** Who somebody is by the word of Google; `login_type` is one of `LoginTypeEnum`. */
export type Identity = { email: string; token: string; login_type: number };

type NewAccount = { email: string };
type PhoneCode = { phone_number: string; otp: string; institution_id: Id };

declare module "../core/server/api" {
  interface Operations {
    login_external: { sends: Identity & { is_token_type?: 0; is_glx?: 1 }; gives: UserSession };
    add_signup_request: {
      /** `t_Token` is the captcha's token; none where the widget has given none. */
      sends: { email: string; institution_id: Id; t_Token: string | null };
      gives: unknown;
    };
    signup_request_verify: {
      sends: { index: Id; change_code: string; password: string };
      gives: NewAccount;
    };
    signup_external_request_verify: {
      sends: Identity & { first_name: string; last_name: string; domain_name: string };
      gives: unknown;
    };
    otp_send: { sends: { email: string; institution_id: number }; gives: unknown };
    otp_verify: { sends: { email: string; otp: string }; gives: { user_id: Id } };
    otp_mobile_login: { sends: PhoneCode; gives: UserSession };
    otp_mobile_signup: { sends: PhoneCode; gives: UserSession };
    otp_create_user: {
      sends: { email: string; institution_id: Id; otp: string; password: string };
      gives: NewAccount;
    };
  }
}

/** Signs a new user in, with the password of the sign-up or with an outside identity. */
export async function autoLoginAfterSignup(
  credentials: { username: string; password: string } | Identity,
  onSignedUp?: SignInOptions["onSignedUp"],
): Promise<void> {
  const isSocialLogin = "token" in credentials;
  const reply = await answerTo(
    isSocialLogin
      ? callWebAPI("login_external", credentials)
      : callWebAPI("loginMain", credentials),
  );
  // The account is there, and cannot be made again: its owner can sign in by hand.
  if (!reply) return navigate(Enum_Routs.LOGIN.link);
  await completeSignIn(reply, roads.autoLoginAfterSignup, { isSocialLogin, onSignedUp });
}

/** Has a code sent to an e-mail address. */
export const sendOTP = ({ email, institution_id }: { email: string; institution_id: Id }) =>
  accepted(callWebAPI("otp_send", { email, institution_id: Number(institution_id) }));

export const verifyOTP = (fields: Sent<"otp_verify">, otherwise = usualText) =>
  accepted(callWebAPI("otp_verify", fields), (refusal) =>
    namesText(refusal) ? getLang("invalid_otp") : otherwise(refusal),
  );

export const otpMobileLogin = (fields: PhoneCode) =>
  accepted(callWebAPI("otp_mobile_login", fields), (refusal) => {
    if (namesText(refusal)) shake();
    return usualText(refusal);
  });

export const signupPhoneOTP = (fields: PhoneCode) =>
  accepted(callWebAPI("otp_mobile_signup", fields), (refusal) => {
    shake();
    return usualText(refusal);
  });

/** Has a link sent to an e-mail address; the link opens the sign-up page at its last step. */
export const getValidationLink = (fields: Sent<"add_signup_request">) =>
  accepted(callWebAPI("add_signup_request", { ...fields, isForcedOnline: true }));

/**
 * Makes the account of an e-mailed link. Resolves with whether the server has answered: without an
 * answer the same can be sent again.
 */
export async function verifySignupRequest(
  fields: Sent<"signup_request_verify">,
  onSignedUp?: SignInOptions["onSignedUp"],
): Promise<boolean> {
  const reply = await answerTo(callWebAPI("signup_request_verify", fields));
  const isRefused =
    reply &&
    tellRefusal(reply, (refusal) =>
      refusal.error_code === -10 ? getLang("system_error") : usualText(refusal),
    );
  if (reply && !isRefused) {
    const { password } = fields;
    await autoLoginAfterSignup({ username: reply.data.email, password }, onSignedUp);
  }
  return reply !== undefined;
}

/** The same for somebody who has proved an e-mail address with a code. */
export async function singUp_OTP(
  fields: Sent<"otp_create_user">,
  information: PersonalInfo,
): Promise<boolean> {
  const reply = await answerTo(callWebAPI("otp_create_user", fields));
  if (reply && !tellRefusal(reply) && reply.error_code === 0) {
    const { password } = fields;
    await autoLoginAfterSignup({ username: reply.data.email, password }, () =>
      savePersonalInfo(information),
    );
  }
  return reply !== undefined;
}

/** Makes the account of an outside identity. */
export async function externalReuqestVerify(
  fields: Sent<"signup_external_request_verify">,
): Promise<void> {
  const reply = await accepted(callWebAPI("signup_external_request_verify", fields));
  const { email, token, login_type } = fields;
  if (reply) await autoLoginAfterSignup({ email, token, login_type });
}

/** Signs in whoever has just signed up with a phone number; the reply is that of the code. */
export const SignupOtpNextProcess = (
  reply: ApiReply<UserSession>,
  onSignedUp?: SignInOptions["onSignedUp"],
) => completeSignIn(reply, roads.SignupOtpNextProcess, { onSignedUp });
