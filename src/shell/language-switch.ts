import { isTollanInstance } from "../core/editions";
import { chooseLanguage, getLang, languageByNumber } from "../core/language";
import { send } from "../core/server/send.svelte";
import { reloadPage } from "../core/session/session";
import { showToast } from "../core/toast";
import { enterTestClass, isTestPage } from "../entrance-tests/test-class";

declare module "../core/server/api" {
  interface Operations {
    user_switch_language: { sends: { CurrentLanguage: number }; gives: unknown };
  }
}

/** Tells the server the user's language, and draws the page anew once it has taken it. */
export async function switchLanguage(reload: boolean, language: number): Promise<void> {
  // The entrance tests of another language are another course.
  if (isTollanInstance()) await enterTestClass(isTestPage());
  const manner = { changes: "language" };
  const isTaken = await send("user_switch_language", { CurrentLanguage: language }, manner);
  if (isTaken && reload) reloadPage();
}

/** Switches to a language chosen in a role's frame, here and on the server. */
export async function changeLanguage(number: number): Promise<void> {
  try {
    await chooseLanguage(languageByNumber(number));
  } catch {
    showToast(getLang("unable_to_connect"));
    return;
  }
  await switchLanguage(true, number);
}
