import { get } from "svelte/store";
import type { Id } from "../records";
import { userStore } from "../stores";
import { showToast } from "../toast";
import { isSameId } from "../values/same-id";
import { callWebAPI, type Fields, type OperationName, operations, type ReplyTo } from "./api";
import { usualText } from "./refusals";

type Outcome<Name extends OperationName> = {
  /** Nothing unless it is done. */
  reply?: ReplyTo<Name>;
  /** It may have arrived or not, and has to go out again. */
  isLost: boolean;
};

/**
 * For what the page sends again by itself until it has arrived, and shows as unsent meanwhile: people
 * hear of a refusal alone. It waits while anybody but its author is signed in.
 */
export async function attempt<Name extends OperationName>(
  name: Name,
  fields: Fields<Name>,
  author: Id | undefined,
): Promise<Outcome<Name>> {
  if (!isSameId(get(userStore).user_id, author)) return { isLost: true };
  const sent = { ...fields, isPressed: true };
  const call = callWebAPI<OperationName>(name, sent) as Promise<ReplyTo<Name>>;
  const reply = await call.catch((failure) => console.warn(name, failure));
  if (!reply) return { isLost: true };
  const { isRefusal } = operations[name];
  if (!isRefusal(reply.error_code, reply.data)) return { reply, isLost: false };
  showToast(usualText(reply));
  return { isLost: false };
}
