import { get } from "svelte/store";
import { getUrlParams } from "../values/addresses";
import { isLearning, worksInEnglish } from "../enums";
import { applyLanguage, languageByTitle, LanguageEnum, LanguageStore } from "../language";
import { hideLinkCode } from "./link-code";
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

  hideLinkCode();
  const role = takeSignInLink() ?? get(userStore).active_role;
  const isOpenToAll = get(configStore).config[0]?.is_b2c_enabled;
  if (isLearning(role) && isOpenToAll) updateUserStore({ isB2CUser: 1 });

  const usual = worksInEnglish(role)
    ? LanguageEnum[0]
    : languageByTitle(get(LanguageStore).currentSystemLanguage);
  const language =
    languageByTitle(getUrlParams("lang") ?? "") ?? languageOfLink(getUrlParams("ln")) ?? usual;
  if (language) applyLanguage(language);
}
