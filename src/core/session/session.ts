import { get, type Writable, writable } from "svelte/store";
import { keepOpenForms } from "../drafts";
import { isAnsweredHere } from "../server/offline";
import { getLang, LanguageStore, returnToChosenLanguage } from "../language";
import { local, readAgain } from "../persist";
import { navigate, path } from "../router";
import { Enum_Routs } from "../routes";
import {
  assignmentDrafts,
  certificateShownStore,
  credentialsStore,
  drafts,
  filterStore,
  forgetInWindow,
  gradingDrafts,
  nomenclatureStore,
  rememberstore,
  routerStore,
  temporaryUserStore,
  unsentProgress,
  userStore,
} from "../stores";
import { configStore } from "../tenant";
import { showToast } from "../toast";
import type { EmailLink } from "../values/compact-values";
import { roleHome } from "./role-home";

const REFRESH_EVERY = 18 * 60_000;
const RELOAD_DELAY = 500;

let refreshInterval: ReturnType<typeof setInterval> | undefined;

/** Runs until the first sign-out; it starts again with the program. */
export function startTokenRefresh(refresh: () => void): void {
  stopTokenRefresh();
  refreshInterval = setInterval(refresh, REFRESH_EVERY);
}

function stopTokenRefresh(): void {
  clearInterval(refreshInterval);
}

/** A sign-out empties storage; this writes what a store still holds back to it. */
export function writeBack<Value>(store: Writable<Value>): void {
  store.update((value) => value);
}

/** What is the device's, or still has to reach the server. */
const outliving: Writable<unknown>[] = [
  rememberstore,
  credentialsStore,
  unsentProgress,
  assignmentDrafts,
  gradingDrafts,
  drafts,
  configStore,
  LanguageStore,
];

/** Ends the session on this device. Callers go to "/login" themselves. */
export function logoutUser(): void {
  // Another window may have written since this one did.
  outliving.forEach(readAgain);
  routerStore.set({});
  local.clear();
  // As soon as other windows hear that the user has gone, they add what is open there.
  outliving.forEach(writeBack);
  forgetInWindow();
  userStore.set({});
  filterStore.set(null);
  nomenclatureStore.set({});
  if (!get(isAnsweredHere)) writeBack(certificateShownStore);
  stopTokenRefresh();
}

/** A session that came by a link ends alone: the window is the stored user's again. */
function endLinkSession(): void {
  forgetInWindow();
  readAgain(filterStore);
  showToast(getLang("link_session_ended"));
  navigate(roleHome(get(userStore).active_role), { replace: true });
  // The next home may be the same page, filled with what the other session has seen.
  reloadPage();
}

/** Lets somebody else sign in, in the language of the device. */
function giveWay(): void {
  logoutUser();
  void returnToChosenLanguage();
  navigate(Enum_Routs.LOGIN.link);
}

/** Whoever stands before the sign-in page is told why. */
export const hasSessionEnded = writable(false);

/** For a session that the server has ended. */
export function returnToSignIn(): void {
  // What is typed in a field may be kept as it is left.
  (globalThis.document?.activeElement as HTMLElement | null)?.blur?.();
  keepOpenForms();
  if (get(temporaryUserStore).auth_token) return endLinkSession();
  hasSessionEnded.set(true);
  giveWay();
}

/**
 * Ends the session when the link of an e-mail is for somebody else, who can then sign in; says
 * whether it did.
 */
export function refuseForeignLink({ u }: EmailLink): boolean {
  if (u !== undefined && u === String(get(userStore).user_id)) return false;
  giveWay();
  return true;
}

/** The program was opened on the empty page of a soft reload, from which nothing would lead on. */
export function leaveRefreshPage(): void {
  if (location.pathname !== Enum_Routs.REFRESH.link) return;
  setTimeout(() => navigate(Enum_Routs.MAIN.link, { replace: true }), RELOAD_DELAY);
}

/** Of the page that is created anew. */
let renewedAddress = "";

/** Where people are, also while their page is created anew. */
export const currentPage = (): string =>
  get(path) === Enum_Routs.REFRESH.link ? renewedAddress : get(path);

/** Learners are not taken from there to the page on which their day begins. */
export const isOnLearnersPage = () => currentPage().startsWith("/learner/");

/** Creates the current page anew with the stores as they are, without reloading the program. */
export function reloadPage(): void {
  const { pathname, search } = location;
  if (pathname !== Enum_Routs.REFRESH.link) renewedAddress = pathname;
  const { title } = document;
  const { state } = history;
  navigate(Enum_Routs.REFRESH.link, { replace: true });
  setTimeout(() => {
    const hasGoneElsewhere = location.pathname !== Enum_Routs.REFRESH.link;
    if (hasGoneElsewhere || pathname === Enum_Routs.REFRESH.link) return;
    document.title = title;
    navigate(pathname + search, { replace: true, state });
  }, RELOAD_DELAY);
}
