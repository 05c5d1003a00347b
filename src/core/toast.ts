import { Notyf } from "notyf";
import { above } from "./above";
import { cleanMarkup } from "./content/clean-markup";

/** More than this does not fit a toast and is shown in a dialog. */
const LONGEST_TOAST = 142;

let notifier: Notyf | undefined;

/** The program's one notifier; it needs the page's body and is made when first used. */
export function toast(): Notyf {
  return (notifier ??= new Notyf({ duration: 5000 }));
}

/** Tells the user that something succeeded or, without the flag, that it failed. */
export function showToast(message: string | undefined, success = false): void {
  if (message === undefined) return;
  toast().dismissAll();
  if (message.length > LONGEST_TOAST) {
    above.showLongMessage?.(message);
    return;
  }
  const markup = cleanMarkup(message);
  if (typeof markup === "string") open(markup, success);
  else void markup.then((cleaned) => open(cleaned, success));
}

function open(message: string, success: boolean): void {
  toast().open({
    className: "toast-custom-notyf",
    type: success ? "success" : "error",
    message,
    dismissible: true,
  });
}
