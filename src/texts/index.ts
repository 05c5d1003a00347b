import { type LanguageKey, provideTexts, type TextTable } from "../core/language";
import type en from "./en";
import first from "./first";

declare module "../core/language" {
  interface TextTables {
    en: typeof en;
  }
}

const tables: Record<LanguageKey, () => Promise<{ default: TextTable }>> = {
  en: () => import("./en"),
  pu: () => import("./pu"),
  da: () => import("./da"),
};

export const loadTable = async (key: LanguageKey) => (await tables[key]()).default;

/** A first visit to the sign-in waits for no more English than it shows. */
provideTexts("en", first, loadTable);
