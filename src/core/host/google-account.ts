import { get } from "svelte/store";
import { userStore } from "../stores";
import { host } from "./host";

/** Ends the phone's Google session of somebody who signed in with it, or of anybody with `force`. */
export async function logoutGoogleAccountforMobile(
  callback?: () => void,
  force = false,
): Promise<void> {
  if (!force && !get(userStore).isSocialLogin) return;
  await host.google?.signOut().catch((error) => console.error("Google sign-out failed.", error));
  callback?.();
}
