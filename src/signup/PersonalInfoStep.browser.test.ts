/*
 * Renders the sign-up step in a real browser and checks that a chosen province survives a change
 * of language, with only its shown name changing.
 */
import { page } from "vitest/browser";
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { chooseLanguage, LanguageEnum } from "../core/language";
import { holdReplies } from "../core/server/replies.fixture";
import PersonalInfoStep from "./PersonalInfoStep.svelte";

const place = (id: number, name: string, namePa: string) => ({
  ...{ id, name, namePa, districts: [] },
});

test("a chosen province is still chosen in another language", async () => {
  // Has to come before the rendering, so that the step's request for the configuration is caught
  // and answered by hand.
  const server = holdReplies();
  render(PersonalInfoStep, { onsaved: () => {} });
  const provinces = [place(1, "Kabul", "کابل"), place(2, "Herat", "هرات")];
  const regions_metadata = JSON.stringify(provinces);
  await (await server.next("tenant/config")).reply([{ regions_metadata }]);
  const choice = page.getByRole("combobox").nth(1);
  await expect.element(choice).toHaveTextContent("Kabul");
  await choice.click();
  await page.getByRole("option", { name: "Herat" }).click();
  await chooseLanguage(LanguageEnum[1]);
  await expect.element(choice).toHaveTextContent("هرات");
  // The language is shared state, so it is set back for whatever runs next.
  await chooseLanguage(LanguageEnum[0]);
});
