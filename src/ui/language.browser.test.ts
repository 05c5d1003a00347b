/*
 * Changes the language under a rendered `ShowMore` and expects the same element to take on the new
 * text, not to be replaced.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { chooseLanguage, getLang, LanguageEnum, LanguageStore } from "../core/language";
import ShowMore from "./ShowMore.svelte";

test("what is on the page follows the language, also one whose texts come later", async () => {
  const button = render(ShowMore).getByRole("button").element();
  expect(button.textContent).toContain("Show more");
  LanguageStore.set({ currentSystemLanguage: "dari", currentSystemLanguageValue: 2 });
  // The store has changed, but the new texts are not there yet, so the English one still stands.
  expect(getLang("show_more")).toBe("Show more");
  await expect.poll(() => button.textContent).toMatch(/\p{Script=Arabic}/u);
  await chooseLanguage(LanguageEnum[0]);
  await expect.poll(() => button.textContent).toContain("Show more");
  expect(button.isConnected).toBe(true);
});
