/**
 * The languages of the program. An entry's `value` is its place in the list, and its number in the
 * server's records; `key` names its table in `src/texts/` and the fields of translated records.
 */
export const LanguageEnum = [
  { title: "english", value: 0, key: "en", slogan: "english_slogan", dir: "LTR" },
  { title: "pashto", value: 1, key: "pu", slogan: "pashto_slogan", dir: "RTL" },
  { title: "dari", value: 2, key: "da", slogan: "dari_slogan", dir: "RTL" },
] as const;
export type Language = (typeof LanguageEnum)[number];
export type LanguageKey = Language["key"];
