import { expect, test, vi } from "vitest";
import { LanguageStore, loadTexts, provideTexts } from "../core/language";

test("a form that opens after a change of language gets its labels", async () => {
  const texts = (male: string) => ({ male, female: "", prefer_not_say: "" });
  provideTexts("en", texts("Male"), async () => texts("نارینه"));
  const genders = await import("./genders");
  const first = genders.EnumGendersData;
  expect(first[0]).toEqual({ id: "male", label: "Male", value: 0 });

  await loadTexts("pu");
  LanguageStore.set({ currentSystemLanguage: "pashto", currentSystemLanguageValue: 1 });
  await vi.waitFor(() => expect(genders.EnumGendersData[0].label).toBe("نارینه"));
  expect(first[0].label).toBe("Male");
});
