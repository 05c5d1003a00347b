import { get, writable } from "svelte/store";
import { register } from "../../core/above";
import { host } from "../../core/host/host";
import { withTexts } from "../../core/language";
import { updateInternetStore, updateRouterStore, userStore } from "../../core/stores";

/** What an earlier run was in the middle of when it was cut off must not lock this one. */
function forgetInterruptedWork(): void {
  updateInternetStore({
    isShowOfflinePage: false,
    isSyncInProgress: false,
    isShowInternetChangePopup: false,
  });
  // Whether to go on with a download is asked once the device has told of it.
  updateRouterStore({ showBlockingLoader: false, isShowResumePopup: false });
}

/** So long nobody knows who has this machine, nor what they have on it. */
export const isStarting = writable(false);

/** Returns what ends the work for a machine that keeps data of its own; a browser does without. */
export function initializeMobileApp(): () => void {
  forgetInterruptedWork();
  // A classroom's browsers work on what its server keeps.
  if (!host.device || host.classroom) return () => {};
  // Whoever signs in before the rest is loaded is nobody's successor.
  const former = get(userStore);
  const started = withTexts(import("./device-start")).then((start) => start.initializeApp(former));
  isStarting.set(true);
  started.catch(console.error).finally(() => isStarting.set(false));
  return () => void started.then((end) => end());
}

register({
  async silentLogin(isAwaited) {
    const { openSession } = await import("./sign-in-again");
    return openSession(isAwaited);
  },
});
