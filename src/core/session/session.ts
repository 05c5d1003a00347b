import { get, type Writable } from "svelte/store";
import { gateway } from "../server/gateway-state";
import { LanguageStore } from "../language";
import { local } from "../persist";
import { navigate } from "../router";
import { Enum_Routs } from "../routes";
import {
  assignmentDrafts,
  certificateShownStore,
  credentialsStore,
  filterStore,
  gradesStore,
  nomenclatureStore,
  regionsStore,
  rememberstore,
  routerStore,
  subjectsStore,
  unsentProgress,
  userStore,
} from "../stores";
import { configStore } from "../tenant";
import type { EmailLink } from "../values/compact-values";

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

/** Ends the session on this device. Callers go to "/login" themselves. */
export function logoutUser(): void {
  routerStore.set({});
  local.clear();
  subjectsStore.set(null);
  userStore.set({});
  filterStore.set(null);
  gradesStore.set([]);
  regionsStore.set([]);
  nomenclatureStore.set({});
  writeBack(rememberstore);
  writeBack(credentialsStore);
  writeBack(unsentProgress);
  writeBack(assignmentDrafts);
  writeBack(configStore);
  writeBack(LanguageStore);
  if (!gateway.offlineModeAllowed) writeBack(certificateShownStore);
  stopTokenRefresh();
}

/** For a session that the server has ended. */
export function returnToSignIn(): void {
  logoutUser();
  navigate(Enum_Routs.LOGIN.link);
}

/**
 * Ends the session when the link of an e-mail is for somebody else, who can then sign in; says
 * whether it did.
 */
export function refuseForeignLink({ u }: EmailLink): boolean {
  if (u !== undefined && u === String(get(userStore)?.user_id)) return false;
  logoutUser();
  navigate(Enum_Routs.LOGIN.link);
  return true;
}

/** The program was opened on the empty page of a soft reload, from which nothing would lead on. */
export function leaveRefreshPage(): void {
  if (location.pathname !== Enum_Routs.REFRESH.link) return;
  setTimeout(() => navigate(Enum_Routs.MAIN.link, { replace: true }), RELOAD_DELAY);
}

/** Creates the current page anew with the stores as they are, without reloading the program. */
export function reloadPage(): void {
  const { pathname, search } = location;
  const { title } = document;
  navigate(Enum_Routs.REFRESH.link, { replace: true });
  setTimeout(() => {
    const hasGoneElsewhere = location.pathname !== Enum_Routs.REFRESH.link;
    if (hasGoneElsewhere || pathname === Enum_Routs.REFRESH.link) return;
    document.title = title;
    navigate(pathname + search, { replace: true });
  }, RELOAD_DELAY);
}
