import { getLang } from "../core/language";
import type { ApiReply } from "../core/records";
import { replyOf } from "../core/server/api";
import { showToast } from "../core/toast";

/**
 * What the server gave; nothing when it refused, which people are then told. The administration's
 * operations refuse with codes above 0 as well as below.
 */
export async function accepted<Data>(call: Promise<ApiReply<Data>>): Promise<Data | undefined> {
  const reply = await replyOf(call);
  if (reply?.error_code === 0) return reply.data;
  if (reply) showToast(reply.error_message || getLang("system_error"));
}
