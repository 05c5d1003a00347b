import { get } from "svelte/store";
import { register } from "../core/above";
import { checkInternetStatus } from "../core/connectivity";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { internetStore, updateInternetStore } from "../core/stores";

/** An offline page raised in an earlier run must not come back with this one. */
export function removeOfflinePageIfExists(): void {
  if (get(internetStore)?.isShowOfflinePage) updateInternetStore({ isShowOfflinePage: false });
}

export function initializeMobileApp(): void {
  removeOfflinePageIfExists();
}

/**
 * Signs the user in again after the server refused the token. A browser keeps no credentials,
 * so there the user signs in by hand.
 */
export async function silentLogin(): Promise<void> {
  if (!checkInternetStatus()) return;
  localStorage.clear();
  navigate(Enum_Routs.LOGIN.link);
}

register({ silentLogin });
