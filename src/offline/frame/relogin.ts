import { get } from "svelte/store";
import { callWebAPI } from "../../core/server/api";
import { OFFLINE_TOKEN } from "../../core/constants";
import type { Id } from "../../core/records";
import { inSameRole } from "../../core/session/same-role";
import { setUserStore, userStore } from "../../core/stores";
import { isSameId } from "../../core/values/same-id";
import { deviceData } from "../device-data";

/**
 * Signs a user in with what the device knows, without asking. Resolves with whether it did;
 * `callback` hears of a success and of a server that could not be reached, and of nothing else.
 */
export async function reloginWithSavedCredentials(
  userId: Id | undefined,
  callback?: (isSignedIn: boolean) => void,
): Promise<boolean> {
  try {
    const { username, pwd } = (await deviceData.getUserCredentails(userId)) || {};
    if (!username || !pwd) return false;
    const fields = { username, password: pwd, isForcedOnline: true, isMute: true };
    const reply = await inSameRole(await callWebAPI("loginMain", fields), true);
    if (reply.error_code !== 0 || !isSameId(get(userStore).user_id, userId)) return false;
    setUserStore(reply.data);
  } catch {
    // The error may carry the request, and with it the credentials.
    console.error("The saved credentials could not be tried.");
    callback?.(false);
    return false;
  }
  callback?.(true);
  return true;
}

/** Whether the server knows this session; one that was opened without it signs in first. */
export async function hasServerSession(): Promise<boolean> {
  const { auth_token, user_id } = get(userStore);
  return auth_token !== OFFLINE_TOKEN || reloginWithSavedCredentials(user_id);
}
