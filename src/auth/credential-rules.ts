import { fieldError, type FieldResult } from "../ui/form-results";
import { getLang } from "../core/language";
import { showToast } from "../core/toast";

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

/** What is wrong with a new password and its repetition; false, and no message, for nothing. */
export function validatePasswordReset(
  { password, confirmPassword }: NewPassword,
  withToast: boolean,
): Record<keyof NewPassword, FieldResult> | false {
  const wrong = {
    password: !password
      ? "new_pass_required"
      : !validatePassword(password) && "password_valid_error",
    confirmPassword: !confirmPassword
      ? "confirm_pass_required"
      : confirmPassword !== password && "password_do_not_match",
  };
  if (!wrong.password && !wrong.confirmPassword) return false;
  if (withToast) showToast(getLang("issues_toast_2"));
  return {
    password: wrong.password ? fieldError(wrong.password) : {},
    confirmPassword: wrong.confirmPassword ? fieldError(wrong.confirmPassword) : {},
  };
}

export type LoginResult = Record<"email" | "password", FieldResult>;

/** False when both are given; otherwise what is missing, and with `withToast` a message, too. */
export function validateLogin(
  email: string,
  password: string,
  withToast: boolean,
): LoginResult | false {
  if (email && password) return false;
  if (withToast) showToast(getLang("issues_toast_2"));
  return {
    email: email ? {} : fieldError("email_username_required"),
    password: password ? {} : fieldError("password_required"),
  };
}
