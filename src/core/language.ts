import { get, writable } from "svelte/store";
import { type Language, LanguageEnum, type LanguageKey } from "./language-list";
import { rightToLeft } from "./values/markup";
import { local, persist, session } from "./persist";
import { Signal } from "./signal.svelte";

export { type Language, LanguageEnum, type LanguageKey };
export type TextTable = Readonly<Record<string, string>>;

/** `src/texts/` adds the type of the English table, which has every text. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface TextTables {}
// `& string` keeps the name: else the type checker lists every text of the program where one is misspelt.
export type TextKey = keyof TextTables["en"] & string;

type ChosenLanguage = {
  /** A title of `LanguageEnum`; empty until a language has been chosen. */
  currentSystemLanguage: string;
  /** The number of the same entry; some stored records hold it as text. */
  currentSystemLanguageValue: number | string;
};

const NOT_CHOSEN: ChosenLanguage = { currentSystemLanguage: "", currentSystemLanguageValue: 0 };

/** The language of this device; it outlives a sign-out. */
export const LanguageStore = persist(writable(NOT_CHOSEN), local, "language");

/** The language last chosen by hand, to which a sign-out returns. */
export const temporaryLanguageStore = persist(writable(NOT_CHOSEN), session, "language");

const tables: Partial<Record<LanguageKey, TextTable>> = {};
const loading: Partial<Record<LanguageKey, Promise<void>>> = {};
let loadTable: ((key: LanguageKey) => Promise<TextTable>) | undefined;
/** The first texts serve until a page is wanted that isn't part of the start. */
let areFirstEnough = true;

/** The number of the current language. */
let StoreLanguage = 0;
const currentLanguage = new Signal<LanguageKey>("en");
/** The table that `getLang` reads. */
const texts = new Signal<TextTable>({});

function speak(key: LanguageKey): void {
  currentLanguage.value = key;
  texts.value = tables[key] ?? tables.en ?? {};
}

/** The texts register here: the first ones of one language at once, all others when they are needed. */
export function provideTexts(
  key: LanguageKey,
  first: TextTable,
  load: (key: LanguageKey) => Promise<TextTable>,
): void {
  tables[key] = first;
  loadTable = load;
  speak(currentLanguage.value);
}

export function languageByNumber(value: number | string | undefined): Language {
  return LanguageEnum[Number(value)] ?? LanguageEnum[0];
}

export function languageByTitle(title: string | undefined): Language | undefined {
  return LanguageEnum.find((entry) => entry.title === title?.toLowerCase());
}

/** The key of the current text table, which also names the fields of translated records. */
export function currentLanguageKey(): LanguageKey {
  return currentLanguage.value;
}

async function fetchTexts(key: LanguageKey): Promise<void> {
  try {
    tables[key] = { ...tables[key], ...(await loadTable?.(key)) };
    speak(currentLanguage.value);
  } catch (error) {
    delete loading[key];
    throw error;
  }
}

/** Resolves when the opened pages can be shown in a language; look-ups read its texts from then on. */
export async function loadTexts(key: LanguageKey): Promise<void> {
  if (!loadTable || (tables[key] && areFirstEnough)) return;
  await (loading[key] ??= fetchTexts(key));
}

/** A part of the program that is fetched comes with every text of the current language. */
export async function withTexts<Part>(part: Promise<Part>): Promise<Part> {
  areFirstEnough = false;
  const [loaded] = await Promise.all([part, loadTexts(currentLanguage.value)]);
  return loaded;
}

/** Resolves when the stored language can be shown; without its texts the program is English. */
export const storedTextsReady = () => loadTexts(currentLanguage.value).catch(console.error);

LanguageStore.subscribe((chosen) => {
  const { value, key } = languageByNumber(chosen.currentSystemLanguageValue);
  StoreLanguage = value;
  speak(key);
  loadTexts(key).catch(console.error);
});

/**
 * The text of a key in the current language. Markup, `$derived` and effects that look it up follow
 * the language; a list that is made once looks its texts up in getters. A missing text stays
 * missing: there is no other language to fall back on, and a label without text is empty.
 */
export function getLang(key: TextKey): string | undefined {
  return getLangOfComputedKey(key);
}

/** The same for a key that the server sends or that is put together: it may have no text. */
export function getLangOfComputedKey(key: string): string | undefined {
  if (Object.hasOwn(texts.value, key)) return texts.value[key];
  if (loadTable && !loading[currentLanguage.value]) {
    // Only the first texts are here: whoever looked this one up is shown it when the others have come.
    withTexts(Promise.resolve()).catch(console.error);
    return;
  }
  console.error(`The given language key "${key}" is not available in the language dictionary.`);
}

/** Fills the named places of a text; a value is inserted as it is. */
export function fillText(text: string | undefined, values: Record<string, string | number>) {
  let filled = text ?? "";
  for (const [name, value] of Object.entries(values)) {
    filled = filled.replace(`{{${name}}}`, () => String(value));
  }
  return filled;
}

/** What browsers and screen readers call the languages. */
const LOCALES: Record<LanguageKey, string> = { en: "en", pu: "ps", da: "fa-AF" };

const isRightToLeft = (wanted: LanguageKey) =>
  LanguageEnum.find(({ key }) => key === wanted)?.dir === "RTL";

/** For a part in the chosen language that stands on a page in another one. */
export function languageOfPage(): { lang: string; dir: "ltr" | "rtl" } {
  const key = currentLanguageKey();
  return { lang: LOCALES[key], dir: isRightToLeft(key) ? "rtl" : "ltr" };
}

/** Applies a language to the document; `LanguageStore` is set before. */
export function getCurrentLanguage(code: LanguageKey): void {
  speak(code);
  if (code) rightToLeft(languageByNumber(StoreLanguage).dir === "RTL");
  const root = document.documentElement;
  root.lang = LOCALES[code] ?? "en";
  root.classList.toggle("PashtoUI", isRightToLeft(code));
}

/** Turns texts and document to a language that nobody has chosen by hand. */
export function applyLanguage({ title, value, key }: Language): void {
  LanguageStore.set({ currentSystemLanguage: title, currentSystemLanguageValue: value });
  getCurrentLanguage(key);
}

/** Switches to a language chosen by hand, once its texts have arrived. */
export async function chooseLanguage(language: Language): Promise<void> {
  await loadTexts(language.key);
  applyLanguage(language);
  temporaryLanguageStore.set(get(LanguageStore));
}

/** Begins the work of a role that works in English; `returnToChosenLanguage` ends it. */
export async function workInEnglish(): Promise<void> {
  await loadTexts("en").catch(console.error);
  const chosen = get(temporaryLanguageStore).currentSystemLanguage;
  if (!chosen) temporaryLanguageStore.set(get(LanguageStore));
  applyLanguage(LanguageEnum[0]);
}

/** Goes back to the language last chosen by hand. */
export async function returnToChosenLanguage(): Promise<void> {
  const chosen = languageByTitle(get(temporaryLanguageStore).currentSystemLanguage);
  if (chosen) await chooseLanguage(chosen).catch(console.error);
}

export type LanguageOption = {
  label: string | undefined;
  value: string;
  item: number;
  selected: boolean;
};

/**
 * The entries of a language dropdown. `languages` are a tenant's language numbers: the empty
 * text stands for English alone, no text for no choice.
 */
export function languageOptions(languages: string | undefined): LanguageOption[] {
  if (languages === undefined) return [];
  return (languages || "0")
    .split(",")
    .map((number) => LanguageEnum[Number(number)])
    .filter((entry) => entry !== undefined)
    .map(({ slogan, title, value }) => ({
      label: getLang(slogan),
      value: title,
      item: value,
      selected: false,
    }));
}

/** Whether a language has been chosen on this device. */
export const isLanguageChosen = () => Boolean(get(LanguageStore).currentSystemLanguage);
