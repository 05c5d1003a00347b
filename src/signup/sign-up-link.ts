import { linkCode } from "../core/session/link-code";
import { getUrlParams } from "../core/values/addresses";

/** Under this the browser keeps the address to which it had the last link sent. */
export const LINK_ADDRESS = "signupLinkAddress";

/** What the link of an e-mail proves: that the address to which it was sent is the visitor's own. */
export function signUpLink(): { index: string; change_code: string } | undefined {
  const index = getUrlParams("index");
  const change_code = linkCode();
  return index && change_code ? { index, change_code } : undefined;
}
