import { expect, test } from "vitest";
import { LanguageStore, loadTexts, provideTexts } from "../core/language";
import { EnumGendersData } from "./genders";
import { learnerSortByDropdownData } from "./reports";

test("choices that were made before a change of language are named in the new one", async () => {
  provideTexts("en", { male: "Male", lesson_score: "Score" }, async () => ({
    male: "نارینه",
    lesson_score: "نمره",
  }));
  const names = () => [EnumGendersData[0].label, learnerSortByDropdownData[1].label];
  expect(names()).toEqual(["Male", "Score"]);
  await loadTexts("pu");
  LanguageStore.set({ currentSystemLanguage: "pashto", currentSystemLanguageValue: 1 });
  expect(names()).toEqual(["نارینه", "نمره"]);
});
