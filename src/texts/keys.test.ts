import { expect, test } from "vitest";
import type { TextTable } from "../core/language";
import da from "./da";
import others from "./en";
import first from "./first.en";
import { keysMet } from "./met-keys.fixture";
import pu from "./pu";
import supplementDa from "./supplement.da";
import supplementEn from "./supplement.en";
import supplementPu from "./supplement.pu";
import * as keys from "./text-keys.fixture";

const en = { ...first, ...others };
const english: TextTable = { ...en, ...supplementEn };
const pashto: TextTable = { ...pu, ...supplementPu };
const dari: TextTable = { ...da, ...supplementDa };

test.each([
  [
    1334,
    "en",
    en,
    [keys.inEnglishAlone, keys.inEnglishAndPashto, keys.inEnglishAndDari, keys.firstOnesBesideIt],
  ],
  [764, "pu", pu, [keys.inEnglishAndPashto, keys.inPashtoAndDari]],
  [765, "da", da, [keys.inEnglishAndDari, keys.inPashtoAndDari]],
])("exactly %i keys have a text in the table %s", (size, _, table, ownKeys) => {
  const expected = [keys.inEveryTable, ...ownKeys].flat();
  expect(expected).toHaveLength(size);
  expect(Object.keys(table).sort()).toEqual(expected.sort());
});

test("learners, teachers and visitors read every text in their own language", () => {
  const languages = { en: english, pu: pashto, da: dari };
  const met = keysMet((name) => name in english);
  expect(met.size, "The sources are read in vain.").toBeGreaterThan(100);
  const missing = [...met].flatMap(([key, file]) => {
    const lacking = Object.entries(languages).filter(([, texts]) => !(key in texts));
    return lacking.map(([language]) => `"${key}" of ${file}: src/texts/supplement.${language}.ts`);
  });
  expect(
    missing,
    "Pages show an empty label where a language lacks a text. Write each text named below into " +
      "the file behind it, in the words that its neighbours use. Only pages that principals, " +
      "heads and administrators alone can open may do without Pashto and Dari.",
  ).toEqual([]);
});

test.each([
  ["Pashto", pashto, supplementPu, /[گكىة]/],
  ["Dari", dari, supplementDa, /[ېۍځڅښږګړډټڼيكىة]/],
])("a text in %s is a translation, with every place that a page fills in", (...language) => {
  const [, texts, supplement, foreignLetters] = language;
  const places = (text = "") => text.match(/{{\w+}}/g)?.sort();
  for (const [key, text] of Object.entries(texts)) {
    expect(places(text), key).toEqual(places(english[key]));
  }
  const isName = (text: string) => !/[a-z]/i.test(text) || /^[\w-]+(\.[\w-]+)+$/.test(text);
  const untranslated = Object.entries<string>(supplement).filter(
    ([, text]) => foreignLetters.test(text) || !(/[\u0600-\u06ff]/.test(text) || isName(text)),
  );
  expect(untranslated).toEqual([]);
});
