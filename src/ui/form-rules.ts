import { tick } from "svelte";
import { getLang, type TextKey } from "../core/language";
import { showToast } from "../core/toast";

/** What is wrong with one field of a form, as its control shows it. */
export type FieldResult = {
  /** 2 is an error. */
  errorStatus?: number;
  errorStr?: string;
  errorClass?: string;
};

const fieldError = (textKey: TextKey): FieldResult => ({
  errorStatus: 2,
  get errorStr() {
    return getLang(textKey);
  },
  errorClass: "text-danger",
});

/** Tells of something that people may leave as it is. */
export const fieldWarning = (textKey: TextKey): FieldResult => ({
  errorStatus: 1,
  get errorStr() {
    return getLang(textKey);
  },
  errorClass: "text-warning",
});

/** For each field the key of what is wrong with it, or a falsy value. */
export type FormRules<Form> = {
  [Field in keyof Form]?: (form: Form) => TextKey | false | undefined;
};
export type FormErrors<Form> = { [Field in keyof Form]?: FieldResult };

export function checkField<Form>(rules: FormRules<Form>, form: Form, field: keyof Form) {
  const fault = rules[field]?.(form);
  return fault ? fieldError(fault) : undefined;
}

/** What is wrong with a form that is to be saved, which its fields tell; false for nothing. */
export function checkForm<Form>(rules: FormRules<Form>, form: Form): FormErrors<Form> | false {
  const errors: FormErrors<Form> = {};
  for (const field of Object.keys(rules) as (keyof Form)[]) {
    errors[field] = checkField(rules, form, field);
  }
  return Object.values(errors).some(Boolean) && errors;
}

/** Blanks around a name are seen by nobody, and a sign-in leaves them out. */
export function trimFields<Name extends string>(form: Record<Name, string>, ...names: Name[]) {
  for (const name of names) form[name] = form[name].trim();
}

/**
 * The first wrong field may be far above the button that was pressed. What stands there needs no
 * toast.
 */
export async function showFirstFault(): Promise<void> {
  await tick();
  const field = document.querySelector<HTMLElement>("[aria-invalid=true]");
  if (field) field.focus();
  else showToast(getLang("issues_toast_2"));
}

/**
 * Checks of a field that is left by a press elsewhere wait for its end: an error line that comes or
 * goes moves the page, and the press would miss what it aimed at.
 */
export function afterPress(check: () => void): void {
  if (!document.querySelector(":active")) check();
  else addEventListener("mouseup", () => setTimeout(check), { once: true });
}
