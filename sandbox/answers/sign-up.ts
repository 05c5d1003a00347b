/*
 * Creates learners from an emailed link, an emailed code, a phone code or an external sign-up. The
 * link and code routes take several calls: one sends something, and a later one checks the code
 * and calls `addLearner`. Between those calls just the link route stores anything here, its
 * address in `requests`; the code routes get the address or number again from the caller.
 */
import { LoginTypeEnum } from "../../src/core/enums";
import { isEmailCode, isPhoneCode, sendCode, sendLink, sendPhoneCode } from "../messages";
import { type Handlers, refuse } from "../operation";
import { perSchool, type School } from "../per-school";
import { accounts, addLearner, sessionOf } from "../people";

/** The addresses to which a link was sent; the `index` of a link is their place, from 1. */
const requests = perSchool((): string[] => []);

const KNOWN_EMAIL = "A user with the given email already exists on our system";
const KNOWN_PHONE = "A user with the given phone number already exists on our system";
const UNKNOWN_PHONE = "A user with the given phone number does not exists on our system";

const hasEmail = (school: School, address: string) =>
  accounts(school).some(({ email }) => email === address.toLowerCase());
const hasPhone = (school: School, number: string) =>
  accounts(school).some(({ phone_number }) => phone_number === number);

export const handlers: Handlers = {
  add_signup_request({ params: { t_Token, email }, school, origin }) {
    if (!t_Token) return refuse(-1);
    if (hasEmail(school, email)) return refuse(-2, KNOWN_EMAIL);
    // `push` returns the new length, so the third address gets index=3.
    sendLink(email, `${origin}/signup?index=${requests(school).push(email)}`);
  },

  signup_request_verify({ params, school }) {
    // Index 3 reads element 2. A missing, zero or non-numeric index gives undefined, which ends in
    // the refusal below.
    const email = requests(school)[Number(params.index) - 1];
    // A link makes one account.
    if (!email || !isEmailCode(params.change_code) || hasEmail(school, email)) {
      return refuse(-2, "This verification link is either invalid or has expired.");
    }
    return addLearner(school, { email, password: params.password });
  },

  signup_external_request_verify({ params, school }) {
    const { email, first_name, last_name } = params;
    if (hasEmail(school, email)) return refuse(-2, KNOWN_EMAIL);
    addLearner(school, { email, full_name: `${first_name} ${last_name}` });
  },

  otp_send({ params: { email }, school }) {
    if (hasEmail(school, email)) return refuse(-2, KNOWN_EMAIL);
    sendCode(email);
  },

  otp_verify({ params, school }) {
    if (!isEmailCode(params.otp)) return refuse(-2);
    const known = accounts(school).find(({ email }) => email === params.email.toLowerCase());
    // 0 tells the caller that the code was right but the address has no account yet.
    return { user_id: known?.user_id ?? 0 };
  },

  otp_create_user({ params: { email, otp, password }, school }) {
    if (!isEmailCode(otp)) return refuse(-2, "Invalid or expired OTP.");
    return addLearner(school, { email, password });
  },

  otp_mobile_send({ params: { phone_number, otp_request_type }, school }) {
    const isKnown = hasPhone(school, phone_number);
    // "Login" needs a known number and "Signup" an unknown one; with another request type the code
    // is sent in both cases.
    if (otp_request_type === "Login" && !isKnown) return refuse(-2, UNKNOWN_PHONE);
    if (otp_request_type === "Signup" && isKnown) return refuse(-2, KNOWN_PHONE);
    sendPhoneCode(phone_number);
  },

  otp_mobile_signup({ params: { phone_number, otp }, school }) {
    if (!isPhoneCode(otp)) return refuse(-2, "invalid_otp");
    const login_type = LoginTypeEnum.PhoneLogin;
    return sessionOf(addLearner(school, { phone_number, hasProvedPhone: true, login_type }));
  },
};
