import { type LanguageKey, provideTexts, type TextTable } from "../core/language";
import first from "./first.en";

const tables = {
  en: () => Promise.all([import("./en"), import("./supplement.en")]),
  pu: () => Promise.all([import("./pu"), import("./supplement.pu")]),
  da: () => Promise.all([import("./da"), import("./supplement.da")]),
};

async function load(key: LanguageKey): Promise<TextTable> {
  const [table, supplement] = await tables[key]();
  return { ...table.default, ...supplement.default };
}

/** A first visit to the sign-in waits for no more English than it shows. */
provideTexts("en", first, load);
