import { get } from "svelte/store";
import { register } from "../core/above";
import { host } from "../core/host/host";
import { checkInternetStatus } from "../core/server/connectivity";
import { gateway } from "../core/server/gateway-state";
import { reloadPage, returnToSignIn } from "../core/session/session";
import { internetStore, updateInternetStore, userStore } from "../core/stores";
import { refreshSettled } from "../core/session/token-refresh";

/** An offline page raised in an earlier run must not come back with this one. */
export function removeOfflinePageIfExists(): void {
  if (get(internetStore)?.isShowOfflinePage) updateInternetStore({ isShowOfflinePage: false });
}

export function initializeMobileApp(): void {
  removeOfflinePageIfExists();
}

/**
 * Signs the user in again after the server refused the token. Where it has been replaced since, the
 * page just asks again. A phone may hold the user's Google account; a browser keeps no credentials,
 * so there the user signs in by hand.
 */
export async function silentLogin(refused?: string | number): Promise<void> {
  if (!checkInternetStatus()) return;
  await refreshSettled();
  const { Authorization } = gateway.header;
  if (refused && Authorization && Authorization !== refused) {
    reloadPage();
  } else if (host.google && get(userStore)?.isSocialLogin) {
    const { googleLoginforApp } = await import("../auth/google-sign-in");
    await googleLoginforApp({ onDone: reloadPage });
  } else {
    returnToSignIn();
  }
}

register({ silentLogin });
