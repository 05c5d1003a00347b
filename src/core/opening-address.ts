import { get } from "svelte/store";
import { getUrlParams } from "./addresses";
import { EnumRoles } from "./enums";
import {
  getCurrentLanguage,
  type Language,
  languageByTitle,
  LanguageEnum,
  LanguageStore,
} from "./language";
import { takeSignInLink } from "./sign-in-link";
import { emailStore, updateUserStore, userStore } from "./stores";
import { configStore } from "./tenant";

const LEARNING_ROLES: readonly string[] = [EnumRoles.LEARNER, EnumRoles.TEACHER];

/** Takes what the address with which the program was opened says; read once a start. */
export function readOpeningAddress(): void {
  const code = getUrlParams("code");
  if (code !== null) emailStore.update((value) => ({ ...value, emailURLCode: code }));

  const role = takeSignInLink() ?? get(userStore)?.active_role;
  if (role) startRole(role.toLowerCase());

  const wanted = languageByTitle(getUrlParams("lang") ?? "");
  if (wanted) apply(wanted);
}

/** Learners and teachers keep their language; every other role works in English. */
function startRole(role: string): void {
  if (!LEARNING_ROLES.includes(role)) {
    apply(LanguageEnum[0]);
    return;
  }
  if (get(configStore)?.config?.[0]?.is_b2c_enabled) updateUserStore({ isB2CUser: 1 });
  const stored = languageByTitle(get(LanguageStore)?.currentSystemLanguage);
  if (stored) getCurrentLanguage(stored.key);
}

function apply({ title, value, key }: Language): void {
  LanguageStore.set({ currentSystemLanguage: title, currentSystemLanguageValue: value });
  getCurrentLanguage(key);
}
