import { answerTo } from "../core/server/lost-line";
import { getLang, type TextKey } from "../core/language";
import type { ApiReply } from "../core/records";
import { replyOf } from "../core/server/api";
import { showToast } from "../core/toast";

/**
 * What the server gave; nothing when it refused, which people are then told. The administration's
 * operations refuse with codes above 0 as well as below. With `answerTo` also a lost line is told of.
 */
export async function accepted<Data>(
  call: Promise<ApiReply<Data>>,
  wait: typeof replyOf = replyOf,
): Promise<Data | undefined> {
  const reply = await wait(call);
  if (reply?.error_code === 0) return reply.data;
  if (reply) showToast(reply.error_message || getLang("system_error"));
}

/**
 * Says how a change ended, in the server's words if it refused; what the server gave if it didn't.
 * Forms take a code above 0 for a success.
 */
export async function tellChange<Data>(
  call: Promise<ApiReply<Data>>,
  textKey: TextKey,
  isRefused = (error_code: number) => error_code < 0,
): Promise<{ data: Data } | undefined> {
  const reply = await answerTo(call);
  if (!reply) return;
  if (!isRefused(reply.error_code)) {
    showToast(getLang(textKey), true);
    return { data: reply.data };
  }
  showToast(reply.error_message || getLang("system_error"));
}
