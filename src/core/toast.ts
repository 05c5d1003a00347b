import { Notyf, type NotyfNotification } from "notyf";
import { above } from "./above";
import { cleanMarkup } from "./content/clean-markup";
import { getLang } from "./language";
import { path } from "./router";

/** More than this does not fit a toast and is shown in a dialog. */
const LONGEST_TOAST = 142;

/** A page that saves something leads on to the next one at once, where people read that it is done. */
const LEADS_ON_WITHIN = 1000;

let notifier: Notyf | undefined;
let fault: NotyfNotification | undefined;
let success: { notification: NotyfNotification; at: number } | undefined;
/** What was to be told last; nobody has to read what came before. */
let newest = "";

/** The program's one notifier; it needs the page's body and is made when first used. */
export function toast(): Notyf {
  if (!notifier) {
    notifier = new Notyf({ duration: 5000 });
    path.subscribe(withdrawSuccess);
  }
  return notifier;
}

let isHushed = false;

/** An answer has come for somebody who has left: whoever is there now doesn't hear what it leads to. */
export function hushToasts(): void {
  isHushed = true;
  // By then those who waited for it have gone on.
  setTimeout(() => (isHushed = false));
}

/**
 * Tells the user that something succeeded or, without the flag, that it failed. A message may come
 * from a server, which sends no text at times; without any there is nothing to tell.
 */
export function showToast(message: unknown, isSuccess = false): void {
  if (message === undefined || message === null || isHushed) return;
  toast().dismissAll();
  const text = (newest = String(message));
  if (text.length > LONGEST_TOAST) {
    above.showLongMessage?.(text);
    return;
  }
  const markup = cleanMarkup(text);
  if (typeof markup === "string") open(markup, isSuccess);
  else void markup.then((cleaned) => text === newest && open(cleaned, isSuccess));
}

/** Takes the last failure back: people have gone on since. */
export function withdrawFault(): void {
  if (fault) toast().dismiss(fault);
  fault = undefined;
}

/** On a page that is opened later it would lie over other things. */
function withdrawSuccess(): void {
  if (!success || Date.now() - success.at < LEADS_ON_WITHIN) return;
  toast().dismiss(success.notification);
  success = undefined;
}

function open(message: string, isSuccess: boolean): void {
  const notification = toast().open({
    className: "toast-custom-notyf",
    type: isSuccess ? "success" : "error",
    message,
    dismissible: true,
  });
  fault = isSuccess ? undefined : notification;
  success = isSuccess ? { notification, at: Date.now() } : undefined;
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
