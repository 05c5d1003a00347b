import { callWebAPI } from "../core/server/api";
import { isTollanInstance } from "../core/editions";
import { chooseLanguage, getLang, languageByNumber } from "../core/language";
import { reloadPage } from "../core/session/session";
import { showToast } from "../core/toast";
import { enterTestClass } from "../entrance-tests/test-class";

declare module "../core/server/api" {
  interface Operations {
    user_switch_language: { sends: { CurrentLanguage: number }; gives: unknown };
  }
}

/** Tells the server the user's language, and draws the page anew once it has taken it. */
export async function switchLanguage(reload: boolean, language: number): Promise<void> {
  try {
    // The entrance tests of another language are another course.
    if (isTollanInstance()) await enterTestClass();
    const reply = await callWebAPI("user_switch_language", { CurrentLanguage: language });
    if (reply.error_code === 0 && reload) reloadPage();
  } catch (error) {
    console.error("The server keeps the former language.", error);
  }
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
