import { showToast } from "../toast";
import {
  byItself,
  callWebAPI,
  type Fields,
  type OperationName,
  operations,
  type ReplyTo,
} from "./api";
import { usualText } from "./refusals";

type Outcome<Name extends OperationName> = {
  /** Nothing unless it is done. */
  reply?: ReplyTo<Name>;
  /** It may have arrived or not, and has to go out again. */
  isLost: boolean;
};

/**
 * For what the page sends again by itself until it has arrived, and shows as unsent meanwhile: people
 * hear of a refusal alone. It waits while anybody but its author is signed in. Nobody waits for it
 * once it `isAgain` on its way.
 */
export async function attempt<Name extends OperationName>(
  name: Name,
  fields: Fields<Name>,
  { isAuthorHere, isAgain = false }: { isAuthorHere: () => boolean; isAgain?: boolean },
): Promise<Outcome<Name>> {
  if (!isAuthorHere()) return { isLost: true };
  const start = () => callWebAPI<OperationName>(name, { ...fields, isPressed: true });
  const call = (isAgain ? byItself(start) : start()) as Promise<ReplyTo<Name>>;
  const reply = await call.catch((failure) => console.warn(name, failure));
  if (!reply) return { isLost: true };
  const { isRefusal } = operations[name];
  if (!isRefusal(reply.error_code, reply.data)) return { reply, isLost: false };
  showToast(usualText(reply));
  return { isLost: false };
}
