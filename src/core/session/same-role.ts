import { get } from "svelte/store";
import type { ApiReply, UserSession } from "../records";
import { callWebAPI } from "../server/api";
import { userStore } from "../stores";

/**
 * For sign-ins of which nobody hears: whoever has several roles goes on in the one they work in, while
 * each sign-in begins with the one that the school has chosen. Rejects when a reply is lost.
 */
export async function inSameRole(
  reply: ApiReply<UserSession>,
  isForcedOnline = false,
): Promise<ApiReply<UserSession>> {
  const { active_role: role } = get(userStore);
  const { error_code, data: session } = reply;
  if (error_code !== 0 || !role || session.active_role === role) return reply;
  const switched = await callWebAPI("switch_role", {
    role,
    customHeader: { Authorization: `Bearer ${session.auth_token}` },
    showLoader: false,
    isForcedOnline,
    isMute: true,
  });
  // They may no longer have it.
  if (switched.error_code !== 0) return reply;
  return { ...reply, data: { ...session, ...switched.data, active_role: role } };
}
