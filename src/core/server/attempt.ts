import { showToast } from "../toast";
import { callWebAPI, type Fields, type OperationName, type ReplyTo } from "./api";
import { type ApiOperation, apis } from "./operations";
import { usualText } from "./refusals";

type Outcome<Name extends OperationName> = {
  /** Nothing unless it is done. */
  reply?: ReplyTo<Name>;
  /** It may have arrived or not, and has to go out again. */
  isLost: boolean;
};

/**
 * For what the page sends again by itself until it has arrived, and shows as unsent meanwhile: people
 * hear of a refusal alone.
 */
export async function attempt<Name extends OperationName>(
  name: Name,
  fields: Fields<Name>,
): Promise<Outcome<Name>> {
  const sent = { ...fields, isPressed: true };
  const call = callWebAPI<OperationName>(name, sent) as Promise<ReplyTo<Name>>;
  const reply = await call.catch((failure) => console.warn(name, failure));
  if (!reply) return { isLost: true };
  const { isRefusal }: ApiOperation = apis[name];
  if (!isRefusal(reply.error_code, reply.data)) return { reply, isLost: false };
  showToast(usualText(reply));
  return { isLost: false };
}
