import { expect, test, vi } from "vitest";
import {
  chooseLanguage,
  fillText,
  getLang,
  getLangOfComputedKey,
  LanguageEnum,
  languageOptions,
} from "./language";

const [english, pashto] = LanguageEnum;

test("a language switches texts, direction and fonts together", async () => {
  const { body, documentElement: root } = document;
  await chooseLanguage(pashto);
  expect(getLang("login")).toMatch(/\p{Script=Arabic}/u);
  expect([body.dir, body.className, root.className]).toEqual([
    "rtl",
    expect.stringContaining("rtl-UI"),
    expect.stringContaining("PashtoUI"),
  ]);
  await chooseLanguage(english);
  expect(getLang("login")).toBe("Log in");
  expect([body.dir, root.classList.contains("PashtoUI")]).toEqual(["", false]);
});

test("only a table's own keys are texts, and values are filled in as they are", () => {
  const error = vi.spyOn(console, "error").mockImplementation(() => {});
  expect(getLangOfComputedKey("constructor")).toBeUndefined();
  expect(error).toHaveBeenCalledOnce();
  expect(fillText("{{a}} of {{b}}", { b: "$& b", a: 1 })).toBe("1 of $& b");
});

test("a tenant's languages stand in its own order", () => {
  const titles = (languages?: string) => languageOptions(languages).map(({ value }) => value);
  expect(titles("2,0")).toEqual(["dari", "english"]);
  expect(titles("")).toEqual(["english"]);
  expect(titles(undefined)).toEqual([]);
});
