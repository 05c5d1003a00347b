/*
 * Holds the three text tables to each other, to the key lists of one fixture and to the keys that
 * keysMet finds in the program's sources. English is the measure for the other two. The tables are
 * awaited at the top of the module because test.each needs its rows before any test runs.
 */
import { expect, test } from "vitest";
import { loadTable } from ".";
import { LanguageEnum, type LanguageKey, type TextTable } from "../core/language";
import { keysMet } from "./met-keys.fixture";
import * as keys from "./text-keys.fixture";

const english: TextTable = await loadTable("en");

/** What a language is never written with. */
const FOREIGN_LETTERS: Record<Exclude<LanguageKey, "en">, RegExp> = {
  pu: /[گكىة]/,
  da: /[ېۍځڅښږګړډټڼيكىة]/,
};
/**
 * The first entry is skipped, so English has to stay first in LanguageEnum.
 */
const [, ...others] = LanguageEnum;
const translations = await Promise.all(
  others.map(async ({ key }) => [key, await loadTable(key)] as const),
);

test.each([
  ["en", [keys.inEnglishAlone, keys.inEnglishAndPashto, keys.inEnglishAndDari]],
  ["pu", [keys.inEnglishAndPashto, keys.inPashtoAndDari]],
  ["da", [keys.inEnglishAndDari, keys.inPashtoAndDari]],
] as const)("the table %s holds every given key, letter for letter", async (language, ownKeys) => {
  const table = await loadTable(language);
  const given = [keys.inEveryTable, ...ownKeys].flat();
  expect(given.filter((key) => !Object.hasOwn(table, key))).toEqual([]);
});

test("learners, teachers and visitors read every text in their own language", () => {
  const met = keysMet((name) => name in english);
  // Without this bound, a search that found no keys would leave nothing missing and the test would
  // pass.
  expect(met.size, "The sources are read in vain.").toBeGreaterThan(100);
  const missing = [...met].flatMap(([key, file]) => {
    const lacking = translations.filter(([, texts]) => !(key in texts));
    return lacking.map(([language]) => `"${key}" of ${file}: src/texts/${language}.ts`);
  });
  expect(
    missing,
    "Pages show an empty label where a language lacks a text. Write each text named below into " +
      "the file behind it, in the words that its neighbours use. Only pages that principals, " +
      "heads and administrators alone can open may do without a translation.",
  ).toEqual([]);
});

test.each(translations)("the table %s translates, with every place that is filled in", (...of) => {
  const [language, texts] = of;
  // Sorting allows another word order: "{{a}} of {{b}}" matches "{{b}}: {{a}}". A text without
  // places gives undefined on both sides.
  const places = (text = "") => text.match(/{{\w+}}/g)?.sort();
  for (const [key, text] of Object.entries(texts)) {
    expect(places(text), key).toEqual(places(english[key]));
  }
  const isKnown = (key: string) => key in english || keys.inPashtoAndDari.includes(key);
  expect(Object.keys(texts).filter((key) => !isKnown(key))).toEqual([]);

  const inLatin = ["link_https", "dummy_email", "english_slogan", "qm"];
  // Texts without Latin letters, such as "100%", and dotted names, such as "example.com", need no
  // translation.
  const isName = (text: string) => !/[a-z]/i.test(text) || /^[\w-]+(\.[\w-]+)+$/.test(text);
  // A foreign letter puts a text on the list even if the rest is in Arabic script.
  const untranslated = Object.entries(texts).filter(
    ([key, text]) =>
      !inLatin.includes(key) &&
      (FOREIGN_LETTERS[language].test(text) || !(/[\u0600-\u06ff]/.test(text) || isName(text))),
  );
  expect(untranslated).toEqual([]);
});
