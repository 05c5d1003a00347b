import { get } from "svelte/store";
import { getUrlParams } from "../values/addresses";
import { EnumRoles } from "../enums";
import { getCurrentLanguage, languageByTitle, LanguageEnum, LanguageStore } from "../language";
import { takeSignInLink } from "./sign-in-link";
import { emailStore, updateUserStore, userStore } from "../stores";
import { configStore } from "../tenant";

/** The links of e-mails name Pashto and Dari by their number; any other leaves the language alone. */
const languageOfLink = (number: string | null) =>
  LanguageEnum.slice(1).find(({ value }) => String(value) === number);

/** Takes what the address with which the program was opened says; read once a start. */
export function readOpeningAddress(): void {
  const code = getUrlParams("code");
  if (code !== null) emailStore.update((value) => ({ ...value, emailURLCode: code }));

  const role = (takeSignInLink() ?? get(userStore)?.active_role ?? "").toLowerCase();
  const isLearning = role === EnumRoles.LEARNER || role === EnumRoles.TEACHER;
  const isOpenToAll = get(configStore)?.config?.[0]?.is_b2c_enabled;
  if (isLearning && isOpenToAll) updateUserStore({ isB2CUser: 1 });

  // Visitors, learners and teachers keep their language; every other role works in English.
  const usual =
    role && !isLearning
      ? LanguageEnum[0]
      : languageByTitle(get(LanguageStore)?.currentSystemLanguage);
  const language =
    languageByTitle(getUrlParams("lang") ?? "") ?? languageOfLink(getUrlParams("ln")) ?? usual;
  if (!language) return;
  const { title, value, key } = language;
  LanguageStore.set({ currentSystemLanguage: title, currentSystemLanguageValue: value });
  getCurrentLanguage(key);
}
