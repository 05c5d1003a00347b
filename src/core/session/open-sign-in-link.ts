import { openWhenKnown } from "../host/later-window";
import { getLang } from "../language";
import { showToast } from "../toast";

type Answer = { data?: { auth_token?: string } };

/**
 * Opens a campus or a school in a window of its own, where `takeSignInLink` finds the session; none
 * when `reply` brings no token. It starts with a copy of this window's session storage.
 */
export function openSignInLink(
  address: string,
  fields: Record<string, unknown>,
  reply: Promise<Answer | undefined>,
): Promise<void> {
  const link = reply.then((answer) => {
    const jwt = answer?.data?.auth_token;
    // Of what was not answered, or refused, people have been told.
    if (answer && !jwt) showToast(getLang("system_error"));
    if (!jwt) return;
    const parameters = Object.entries({ jwt, ...fields }).map(
      ([name, value]) => `${name}=${encodeURIComponent(String(value ?? ""))}`,
    );
    return new URL(`${address}?${parameters.join("&")}`, location.href).href;
  });
  return openWhenKnown(link);
}
