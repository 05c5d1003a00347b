/*
 * Checks that getCountryName finds a country by name or calling code and answers in the language
 * held by LanguageStore. The tests share that store, so the hook sets it back to 0 before each
 * one.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { LanguageStore } from "../core/language";
import { countryCodes, getCountryName } from "./countries";

const speak = (currentSystemLanguageValue: number) =>
  LanguageStore.set({ currentSystemLanguage: "", currentSystemLanguageValue });

beforeEach(() => speak(0));

test("every country can be found by its name and has a flag of its own", () => {
  expect(countryCodes.map(({ country }) => getCountryName(country))).toEqual(
    countryCodes.map(({ country }) => country),
  );
  // A set drops duplicates, so two countries with one flag would lower the count.
  expect(new Set(countryCodes.map(({ flag }) => flag)).size).toBe(196);
  expect(countryCodes[0].flag).toBe("🇦🇫");
});

test("a country is named in the current language, a shared code means its first country", () => {
  expect(["1", "7", "1-268"].map(getCountryName)).toEqual([
    "Canada",
    "Kazakhstan",
    "Antigua and Barbuda",
  ]);
  speak(1);
  expect(getCountryName(" AFGHANISTAN ")).toBe("افغانستان");
  expect(getCountryName("Germany")).toBe("جرمني");
});

test("an unknown country has no name, and what is no text comes back", () => {
  const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
  // The code is found as "1-268" above; without its hyphen it matches nothing.
  expect(getCountryName(" 1268")).toBeUndefined();
  expect(warn).toHaveBeenCalledExactlyOnceWith('Country not found for input " 1268".');
  // The cast gets a number past the type check; it must come back unchanged, not be looked up as a
  // code.
  expect(getCountryName(93 as unknown as string)).toBe(93);
});
