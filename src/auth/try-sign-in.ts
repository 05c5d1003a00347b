import { get } from "svelte/store";
import { isVaroInstance } from "../core/editions";
import type { UserSession } from "../core/records";
import { callWebAPI, type Sent } from "../core/server/api";
import { configStore } from "../core/tenant";

type SignIn = "loginMain" | "login_external" | "otp_mobile_login";

/**
 * Whom the server would let in like that, for `send`: a new account or password has arrived then. The
 * session stays as it is, and nobody hears of it. Rejects without an answer.
 */
export async function trySignIn<Name extends SignIn>(
  name: Name,
  fields: Sent<Name>,
): Promise<UserSession | undefined> {
  const sent = { ...fields, isForcedOnline: true, isMute: true };
  const { error_code, data } = await callWebAPI<SignIn>(name, sent);
  return error_code < 0 ? undefined : data;
}

/** `password` is the digest of what was typed. */
export const passwordRequest = (username: string, password: string) => ({
  username,
  password,
  ...(isVaroInstance() && { institution_id: get(configStore).config[0]?.id }),
});

export const isPasswordOf = async (username: string, password: string) =>
  Boolean(await trySignIn("loginMain", passwordRequest(username, password)));
