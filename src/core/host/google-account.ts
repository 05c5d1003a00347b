import { get } from "svelte/store";
import { userStore } from "../stores";

/** The phone's Google sign-in, registered by its host; elsewhere there is none. */
export const phoneGoogle: { signOut?(): Promise<unknown> } = {};

/** Ends the phone's Google session of somebody who signed in with it, or of anybody with `force`. */
export async function logoutGoogleAccountforMobile(
  callback?: () => void,
  force = false,
): Promise<void> {
  if (!force && !get(userStore)?.isSocialLogin) return;
  await phoneGoogle.signOut?.().catch((error) => console.error("Google sign-out failed.", error));
  callback?.();
}
