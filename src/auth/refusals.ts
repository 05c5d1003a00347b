import { getLang, getLangOfComputedKey } from "../core/language";
import type { ApiReply } from "../core/records";
import { answerTo } from "../core/server/lost-line";
import { showToast } from "../core/toast";

type Refusal = Pick<ApiReply, "error_code" | "error_message">;
type TextOf = (refusal: Refusal) => string | undefined;

/** With these codes the server's message is a text key. */
export const namesText = ({ error_code }: Refusal) => error_code === -2 || error_code === -10;

/** The server's message in the user's language; one that is no text key stands as it is. */
export const serverText: TextOf = ({ error_message }) =>
  error_message ? (getLangOfComputedKey(error_message) ?? error_message) : getLang("system_error");

export const usualText: TextOf = (refusal) =>
  namesText(refusal) ? serverText(refusal) : getLang("system_error");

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
