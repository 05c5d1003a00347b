import { checkForm, type FormErrors } from "../ui/form-rules";

const ATOM = String.raw`[^<>()[\]\\.,;:@"\s]+`;
const LOCAL_PART = String.raw`(${ATOM}(\.${ATOM})*|".+")`;
const DOMAIN = String.raw`(\[\d{1,3}(\.\d{1,3}){3}\]|([a-z\d-]+\.)+[a-z]{2,})`;
const EMAIL = new RegExp(`^${LOCAL_PART}@${DOMAIN}$`);

export function validateEmail(value: unknown): boolean {
  return EMAIL.test(String(value).toLowerCase());
}

/** Whether a text may become a password. */
export function validatePassword(password: string): boolean {
  return password.length >= 8 && !password.includes(" ");
}

/** People who sign up by themselves choose by the same rule. */
export const validatePasswordB2c = validatePassword;

export type NewPassword = Record<"password" | "confirmPassword", string>;

/** What is wrong with a new password and its repetition. */
export const validatePasswordReset = (typed: NewPassword) =>
  checkForm(
    {
      password({ password }) {
        if (!password) return "new_pass_required";
        return !validatePassword(password) && "password_valid_error";
      },
      confirmPassword({ password, confirmPassword }) {
        if (!confirmPassword) return "confirm_pass_required";
        return confirmPassword !== password && "password_do_not_match";
      },
    },
    typed,
  );

type LoginResult = FormErrors<Record<"email" | "password", string>>;

export const validateLogin = (email: string, password: string): LoginResult | false =>
  checkForm(
    {
      email: ({ email }) => !email && "email_username_required",
      password: ({ password }) => !password && "password_required",
    },
    { email, password },
  );
