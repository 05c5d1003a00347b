import { getLang } from "../language";
import { showToast } from "../toast";
import { replyOf } from "./api";
import { isConnected } from "./offline";

/** For whoever has pressed a button: a page that only loses its line is told by nobody. */
export function tellLostLine(): void {
  if (!isConnected()) showToast(getLang("unable_to_connect"));
}

/** The reply to what somebody has sent; without one they have been told why. */
export async function answerTo<Reply>(call: Promise<Reply>): Promise<Reply | undefined> {
  const reply = await replyOf(call);
  if (reply === undefined) tellLostLine();
  return reply;
}
