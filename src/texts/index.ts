import { type LanguageKey, provideTexts, type TextTable } from "../core/language";
import english from "./en";
import supplement from "./supplement.en";

const englishTexts = { ...english, ...supplement };

async function load(key: LanguageKey): Promise<TextTable> {
  if (key === "en") return englishTexts;
  const parts =
    key === "pu"
      ? [import("./pu"), import("./supplement.pu")]
      : [import("./da"), import("./supplement.da")];
  const [table, supplement] = await Promise.all(parts);
  return { ...table.default, ...supplement.default };
}

/** English comes with the program; the other tables are fetched when a device needs them. */
provideTexts("en", englishTexts, load);
