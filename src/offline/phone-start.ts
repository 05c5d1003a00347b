import { get } from "svelte/store";
import { register } from "../core/above";
import { checkInternetStatus } from "../core/server/connectivity";
import { gateway } from "../core/server/gateway-state";
import { reloadPage, returnToSignIn } from "../core/session/session";
import { internetStore, updateInternetStore } from "../core/stores";
import { refreshSettled } from "../core/session/token-refresh";

/** An offline page raised in an earlier run must not come back with this one. */
export function removeOfflinePageIfExists(): void {
  if (get(internetStore)?.isShowOfflinePage) updateInternetStore({ isShowOfflinePage: false });
}

export function initializeMobileApp(): void {
  removeOfflinePageIfExists();
}

/**
 * Signs the user in again after the server refused the token. A browser keeps no credentials,
 * so there the user signs in by hand, unless the token has been replaced since: then the page asks
 * again.
 */
export async function silentLogin(refused?: string | number): Promise<void> {
  if (!checkInternetStatus()) return;
  await refreshSettled();
  const { Authorization } = gateway.header;
  if (refused && Authorization && Authorization !== refused) reloadPage();
  else returnToSignIn();
}

register({ silentLogin });
