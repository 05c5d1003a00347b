import { derived, get, readonly, writable } from "svelte/store";
import { above, type OfflineModules } from "../above";
import type { HeaderSet } from "./service";
import { EnumRoles } from "../enums";
import { LanguageStore } from "../language";
import type { UserSession } from "../records";
import { STARTS_WITH_DEVICE_DATA } from "../settings";
import {
  internetStore,
  offlineStore,
  temporaryUserStore,
  updateInternetStore,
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
  /** Changed by `setOfflineModeAllowed` alone. */
  offlineModeAllowed: STARTS_WITH_DEVICE_DATA,
};

/** In a window that a sign-in link has opened, the session of the link goes before the stored one. */
function followSession() {
  const user = get(userStore);
  const linkToken = get(temporaryUserStore)?.auth_token;
  const token = linkToken || user?.auth_token;
  if (token) gateway.header.Authorization = `Bearer ${token}`;
  else delete gateway.header.Authorization;
  gateway.user_data = linkToken
    ? undefined
    : { ...user, prole: user?.active_role === EnumRoles.LEARNER ? 0 : 1 };
}
userStore.subscribe(followSession);
temporaryUserStore.subscribe(followSession);

offlineStore.subscribe((state) => (gateway.offline_mode = Boolean(state?.offline_mode)));

LanguageStore.subscribe((chosen) => {
  gateway.system_language = chosen?.currentSystemLanguageValue || 0;
  gateway.header.language = gateway.system_language;
});

export function setOfflineMode(offline_mode: boolean): void {
  updateOfflineStore({ offline_mode });
}

const mayDeviceAnswer = writable(gateway.offlineModeAllowed);

/** The device's database may answer in the server's place: what only the server can do is gone. */
export const isOfflineAllowed = readonly(mayDeviceAnswer);

/** The signed-in person works with the device's data: menus and lists offer what is there. */
export const usesDeviceData = derived(internetStore, (state) => Boolean(state?.offlineModeAllowed));

/** The first permission to work offline loads the modules that answer from the local database. */
export function setOfflineModeAllowed(allowed: boolean): void {
  gateway.offlineModeAllowed = allowed;
  mayDeviceAnswer.set(allowed);
  if (allowed) loadOfflineModules().catch(console.error);
}

export function setUsesDeviceData(offlineModeAllowed: boolean): void {
  updateInternetStore({ offlineModeAllowed });
}

/** Lets the device's database answer in the server's place, or the server again. */
export function letDeviceAnswer(offline: boolean): void {
  setOfflineModeAllowed(offline);
  setOfflineMode(offline);
  setUsesDeviceData(offline);
  updateInternetStore({ internetStatus: !offline });
}

let offlineModules: Promise<OfflineModules> | undefined;

/** Loads them once; after a failure the next call tries again. */
export function loadOfflineModules(): Promise<OfflineModules> {
  offlineModules ??= askForOfflineModules().catch((error) => {
    offlineModules = undefined;
    throw error;
  });
  return offlineModules;
}

async function askForOfflineModules(): Promise<OfflineModules> {
  if (!above.loadOfflineModules) throw new Error("This build has no data to answer from.");
  return above.loadOfflineModules();
}
