import { getLang } from "../core/language";
import type { ApiReply, Id, UserSession } from "../core/records";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import type { ReplyTo, Sent } from "../core/server/api";
import { namesText, type TextOf, usualText } from "../core/server/refusals";
import { send, sendForAnswer } from "../core/server/send.svelte";
import { shake } from "./account-requests";
import { completeSignIn, roads, type SignInOptions } from "./complete-sign-in";
import { type PersonalInfo, savePersonalInfo } from "./profile-steps";
import { isPasswordOf, trySignIn } from "./try-sign-in";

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
  const reply = await (isSocialLogin
    ? sendForAnswer("login_external", credentials)
    : sendForAnswer("loginMain", credentials));
  // The account is there, and cannot be made again: its owner can sign in by hand.
  if (!reply) return navigate(Enum_Routs.LOGIN.link);
  await completeSignIn(reply, roads.autoLoginAfterSignup, { isSocialLogin, onSignedUp });
}

/** Has a code sent to an e-mail address. */
export const sendOTP = ({ email, institution_id }: { email: string; institution_id: Id }) =>
  send("otp_send", { email, institution_id: Number(institution_id) });

/** `refusal` hears of every refusal, and says what is wrong where that is not the code. */
export const verifyOTP = (fields: Sent<"otp_verify">, refusal: TextOf = usualText) =>
  send("otp_verify", fields, {
    refusal(refused) {
      const text = refusal(refused);
      return namesText(refused) ? getLang("invalid_otp") : text;
    },
  });

export const otpMobileLogin = (fields: PhoneCode) =>
  send("otp_mobile_login", fields, {
    refusal(refused) {
      if (namesText(refused)) shake();
      return usualText(refused);
    },
  });

export const signupPhoneOTP = (fields: PhoneCode) =>
  send("otp_mobile_signup", fields, {
    find: () => trySignIn("otp_mobile_login", fields),
    refusal(refused) {
      shake();
      return usualText(refused);
    },
  });

/** Has a link sent to an e-mail address; the link opens the sign-up page at its last step. */
export const getValidationLink = (fields: Sent<"add_signup_request">) =>
  send("add_signup_request", { ...fields, isForcedOnline: true });

/** The link that got no answer last: it has made its account when it is refused now. */
let unansweredLink: Id | undefined;

/**
 * Makes an account and signs its owner in. Resolves with whether the server has answered: without an
 * answer the same can be sent again.
 */
async function createAccount<Name extends "signup_request_verify" | "otp_create_user">(
  name: Name,
  fields: Sent<Name>,
  email: string | null,
  textOf: TextOf,
  onSignedUp?: SignInOptions["onSignedUp"],
): Promise<boolean> {
  const { password } = fields;
  let isRefused = false;
  const reply: ReplyTo<Name> | undefined = await send(name, fields, {
    find: async () => email !== null && (await isPasswordOf(email, password)) && { email },
    refusal(refused) {
      isRefused = true;
      return textOf(refused);
    },
  });
  if (reply) await autoLoginAfterSignup({ username: reply.data.email, password }, onSignedUp);
  return isRefused || reply !== undefined;
}

/**
 * Makes the account of an e-mailed link. The link doesn't name the address to which it was sent, but
 * the browser may know it.
 */
export async function verifySignupRequest(
  fields: Sent<"signup_request_verify">,
  onSignedUp?: SignInOptions["onSignedUp"],
  email: string | null = null,
): Promise<boolean> {
  const textOf: TextOf = (refused) => {
    if (unansweredLink === fields.index) navigate(Enum_Routs.LOGIN.link);
    return refused.error_code === -10 ? getLang("system_error") : usualText(refused);
  };
  const isAnswered = await createAccount(
    "signup_request_verify",
    fields,
    email,
    textOf,
    onSignedUp,
  );
  unansweredLink = isAnswered ? undefined : fields.index;
  return isAnswered;
}

/** The same for somebody who has proved an e-mail address with a code. */
export const singUp_OTP = (fields: Sent<"otp_create_user">, information: PersonalInfo) =>
  createAccount("otp_create_user", fields, fields.email, usualText, () =>
    savePersonalInfo(information),
  );

/** Makes the account of an outside identity. */
export async function externalReuqestVerify(
  fields: Sent<"signup_external_request_verify">,
): Promise<void> {
  const { email, token, login_type } = fields;
  const identity = { email, token, login_type };
  const find = async () => Boolean(await trySignIn("login_external", identity));
  const reply = await send("signup_external_request_verify", fields, { find });
  if (reply) await autoLoginAfterSignup(identity);
}

/** Signs in whoever has just signed up with a phone number; the reply is that of the code. */
export const SignupOtpNextProcess = (
  reply: ApiReply<UserSession>,
  onSignedUp?: SignInOptions["onSignedUp"],
) => completeSignIn(reply, roads.SignupOtpNextProcess, { onSignedUp });
