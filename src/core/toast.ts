import { Notyf, type NotyfNotification } from "notyf";
import { above } from "./above";
import { cleanMarkup } from "./content/clean-markup";
import { getLang } from "./language";

/** More than this does not fit a toast and is shown in a dialog. */
const LONGEST_TOAST = 142;

let notifier: Notyf | undefined;
let fault: NotyfNotification | undefined;
/** What was to be told last; nobody has to read what came before. */
let newest = "";

/** The program's one notifier; it needs the page's body and is made when first used. */
export function toast(): Notyf {
  return (notifier ??= new Notyf({ duration: 5000 }));
}

/**
 * Tells the user that something succeeded or, without the flag, that it failed. A message may come
 * from a server, which sends no text at times; without any there is nothing to tell.
 */
export function showToast(message: unknown, success = false): void {
  if (message === undefined || message === null) return;
  toast().dismissAll();
  const text = (newest = String(message));
  if (text.length > LONGEST_TOAST) {
    above.showLongMessage?.(text);
    return;
  }
  const markup = cleanMarkup(text);
  if (typeof markup === "string") open(markup, success);
  else void markup.then((cleaned) => text === newest && open(cleaned, success));
}

/** Takes the last failure back: people have gone on since. */
export function withdrawFault(): void {
  if (fault) toast().dismiss(fault);
  fault = undefined;
}

function open(message: string, success: boolean): void {
  const notification = toast().open({
    className: "toast-custom-notyf",
    type: success ? "success" : "error",
    message,
    dismissible: true,
  });
  fault = success ? undefined : notification;
  for (const mark of document.querySelectorAll(".notyf__dismiss-btn")) {
    mark.setAttribute("aria-label", getLang("close") ?? "");
  }
  leaveButtonsFree();
}

/** Toasts lie at the foot of the window, unless a button to send or save something stands there. */
function leaveButtonsFree(): void {
  const layer = document.querySelector<HTMLElement>("body > .notyf")!;
  // Where it comes to rest: it is still moving there.
  const { offsetTop, offsetLeft, offsetWidth, offsetHeight } =
    layer.lastElementChild as HTMLElement;
  const isUnder = (button: Element) => {
    const { top, bottom, left, right } = button.getBoundingClientRect();
    const isBeside = right < offsetLeft || left > offsetLeft + offsetWidth;
    return !isBeside && bottom > offsetTop && top < offsetTop + offsetHeight;
  };
  const buttons = [...document.querySelectorAll("[type=submit], .lms-theme-btn")];
  if (buttons.some(isUnder)) layer.style.justifyContent = "flex-start";
}
