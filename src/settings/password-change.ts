import type { TextKey } from "../core/language";
import { checkForm } from "../ui/form-rules";

export type PasswordChange = Record<
  "old_password" | "new_password" | "repeat_new_password",
  string
>;

const SHORTEST = 8;

/** The rule for the length counts for the old password, too. */
const rule = (field: keyof PasswordChange, missing: TextKey) => (typed: PasswordChange) => {
  if (!typed[field]) return missing;
  return typed[field].length < SHORTEST && "password_valid_error";
};

export const validatePasswordChange = (typed: PasswordChange) =>
  checkForm<PasswordChange>(
    {
      old_password: rule("old_password", "old_pass_required"),
      new_password: rule("new_password", "new_pass_required"),
      repeat_new_password: rule("repeat_new_password", "confirm_pass_required"),
    },
    typed,
  );
