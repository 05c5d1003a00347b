/**
 * The languages that people of the religious-studies school choose from in their forms. They never
 * set the language of the program, which has no texts in Urdu.
 */
export const AmbrelVellLanguageEnum = [
  { title: "english", value: 0, key: "en", dir: "LTR" },
  { title: "urdu", value: 1, key: "ur", dir: "RTL" },
] as const;
