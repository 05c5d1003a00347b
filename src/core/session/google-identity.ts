import { local, session } from "../persist";
import { isMobileApp } from "../settings";

type GoogleIdentity = {
  email?: string;
  token: string;
  login_type: number;
  is_token_type?: 0;
  first_name?: string;
  last_name?: string;
};

const NAME = "googleSignupInfo";
/** A phone is its owner's. At a browser somebody else may sit next. */
const storage = isMobileApp ? local : session;

/** Whom Google named last: a sign-up begins with it, and on a phone a session without a connection. */
export function googleIdentity(): GoogleIdentity | undefined {
  const stored = storage.getItem(NAME);
  return stored ? JSON.parse(stored) : undefined;
}

export const keepGoogleIdentity = (identity: GoogleIdentity) =>
  storage.setItem(NAME, JSON.stringify(identity));

export const forgetGoogleIdentity = () => storage.removeItem(NAME);
