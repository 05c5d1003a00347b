import type { Id } from "../../src/core/records";
import { emailIn } from "../google";
import { isEmailCode, isPhoneCode, sendCode } from "../messages";
import { type Handlers, refuse } from "../operation";
import type { School } from "../per-school";
import { type Account, accounts, sessionOf } from "../people";

function find(school: School, isWanted: (person: Account) => boolean) {
  return accounts(school).find(isWanted);
}

/** People come in by the word of Google, and are told where they have to be moved first. */
function byGoogle(school: School, token: string) {
  const person = find(school, ({ email }) => email === emailIn(token));
  return person ? { ...sessionOf(person), ...person.move } : refuse(-1);
}

function setPassword(school: School, id: Id, password: string) {
  const person = find(school, ({ user_id }) => user_id === Number(id));
  if (!person) return refuse(-1);
  person.password = password;
}

export const handlers: Handlers = {
  login_external: ({ params, school }) => byGoogle(school, params.token),
  google_login: ({ params, school }) => byGoogle(school, params.token),
  social_sso_login: ({ params, school }) => byGoogle(school, params.token),

  /** The client organisation's people are the school's own. */
  sso_login({ params, school }) {
    const name = params.username.toLowerCase();
    const person = find(school, ({ email }) => email === name);
    return person && person.password === params.password ? sessionOf(person) : refuse(-1);
  },

  otp_mobile_login({ params, school }) {
    const person = find(school, ({ phone_number }) => phone_number === params.phone_number);
    return person && isPhoneCode(params.otp) ? sessionOf(person) : refuse(-2, "invalid_otp");
  },

  migrate_learner_section({ account, school }) {
    delete find(school, ({ user_id }) => user_id === account.user_id)!.move;
  },

  /** The other campus knows nothing of her yet. */
  migrate_teacher: () => refuse(-3),

  forgot_password() {},

  otp_send_forgot_password({ params, school }) {
    const person = find(school, ({ email }) => email === params.email.toLowerCase());
    if (!person) {
      return refuse(-2, "A user with the given email already does not exists on our system");
    }
    sendCode(person.email);
    return { user_id: person.user_id };
  },

  recover_password_from_otp: ({ params, school }) =>
    isEmailCode(params.otp)
      ? setPassword(school, params.user_id, params.password)
      : refuse(-2, "Invalid or expired OTP."),

  reset_password: ({ params, school }) =>
    isEmailCode(params.change_code)
      ? setPassword(school, params.user_id, params.password)
      : refuse(-2, "This verification link is either invalid or has expired."),
};
