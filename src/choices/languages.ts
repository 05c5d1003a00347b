import { LanguageEnum } from "../core/language-list";
import type { Option } from "../core/records";
import { capitalizeFirstLetter } from "../core/values/text";

/**
 * The languages that people of the religious-studies school choose from in their forms. They never
 * set the language of the program, which has no texts in Urdu.
 */
export const AmbrelVellLanguageEnum = [
  { title: "english", value: 0, key: "en", dir: "LTR" },
  { title: "urdu", value: 1, key: "ur", dir: "RTL" },
] as const;

const named = (languages: readonly { title: string; value: number }[]): Option<number>[] =>
  languages.map(({ title, value }) => ({ label: capitalizeFirstLetter(title), value }));

/** Those of the program, for forms in English. */
export const LANGUAGE_OPTIONS = named(LanguageEnum);
export const STUDY_LANGUAGE_OPTIONS = named(AmbrelVellLanguageEnum);
