import type { ApiReply } from "../core/records";
import { answerTo } from "../core/server/lost-line";
import { type Refusal, type TextOf, usualText } from "../core/server/refusals";
import { showToast } from "../core/toast";

/** Tells the user why a request was refused; returns whether it was. */
export function tellRefusal(reply: Refusal, textOf = usualText): boolean {
  if (reply.error_code >= 0) return false;
  showToast(textOf(reply));
  return true;
}

/** The reply, unless it was refused or none came: then the user has been told why. */
export async function accepted<Reply extends ApiReply>(
  call: Promise<Reply>,
  textOf?: TextOf,
): Promise<Reply | undefined> {
  const reply = await answerTo(call);
  return reply && !tellRefusal(reply, textOf) ? reply : undefined;
}

/** A refused code is felt, too, where the device can do that. */
export const shake = () => navigator.vibrate?.([300, 100, 300]);
