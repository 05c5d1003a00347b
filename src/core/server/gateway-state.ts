import { derived, get } from "svelte/store";
import { above } from "../above";
import type { HeaderSet } from "./service";
import { EnumRoles } from "../enums";
import { LanguageStore } from "../language";
import type { UserSession } from "../records";
import {
  internetStore,
  NO_TEMPORARY_SESSION,
  offlineStore,
  temporaryUserStore,
  updateOfflineStore,
  userStore,
} from "../stores";

/** What the request gateway decides by. It follows the stores, so a call reads it as it is now. */
export const gateway = {
  /** Carried by operations that need authentication. */
  header: {} as HeaderSet,
  system_language: 0 as number | string,
  /** The user for whom the local database answers; empty in a session opened from a link. */
  user_data: undefined as (UserSession & { prole: 0 | 1 }) | undefined,
  offline_mode: false,
  offlineModeAllowed: false,
};

/** The `jwt` parameter when the page was opened by that sign-in link. */
export function fetchJwt(address: string, word: string): string {
  if (!address.includes(word)) return "";
  return new URL(address, "http://localhost").searchParams.get("jwt") ?? "";
}

/** A link that is opened now goes before the one that opened this window. */
function linkToken(): string | undefined {
  const address = globalThis.location?.href ?? "";
  return (
    fetchJwt(address, "campus-admin") ||
    fetchJwt(address, "principal") ||
    get(temporaryUserStore)?.auth_token
  );
}

/** The token of a session that was opened from a link. */
let temporaryToken = linkToken();
let hasSignedOut = false;

userStore.subscribe((user) => {
  // A sign-out leaves an empty record; whoever signs in after it takes this window over.
  hasSignedOut ||= Object.keys(user ?? {}).length === 0;
  if (temporaryToken && hasSignedOut && user?.auth_token) {
    temporaryToken = "";
    temporaryUserStore.set(NO_TEMPORARY_SESSION);
  }
  const token = temporaryToken || user?.auth_token;
  if (token) gateway.header.Authorization = `Bearer ${token}`;
  else delete gateway.header.Authorization;
  gateway.user_data = temporaryToken
    ? undefined
    : { ...user, prole: user?.active_role === EnumRoles.LEARNER ? 0 : 1 };
});

offlineStore.subscribe((state) => (gateway.offline_mode = Boolean(state?.offline_mode)));

LanguageStore.subscribe((chosen) => {
  gateway.system_language = chosen?.currentSystemLanguageValue || 0;
  gateway.header.language = gateway.system_language;
});

export function setOfflineMode(offline_mode: boolean): void {
  updateOfflineStore({ offline_mode });
}

/** `offlineModeAllowed` for pages: the switch of the mode writes to the store right after it. */
export const isOfflineAllowed = derived(internetStore, () => gateway.offlineModeAllowed);

let areOfflineModulesLoaded = false;

/** The first permission to work offline loads the modules that answer from the local database. */
export function setOfflineModeAllowed(allowed: boolean): void {
  gateway.offlineModeAllowed = allowed;
  if (!allowed || areOfflineModulesLoaded) return;
  areOfflineModulesLoaded = true;
  void above.loadOfflineModules?.();
}
