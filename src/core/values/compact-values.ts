import LZString from "lz-string";
import { getUrlParams } from "./addresses";

/** Texts in the short form in which addresses and some requests carry them. */

/** Without the padding at its end. In an address the result must be percent-encoded. */
export function lzStringEncrypt(text: string): string {
  return LZString.compressToBase64(text).split("=")[0];
}

/** Nothing usable comes back from a text that is no compact value. */
export function lzStringDecrypt(text: string): string | null {
  try {
    // Reading an address turns every "+" into a blank.
    return LZString.decompressFromBase64(text.replaceAll(" ", "+"));
  } catch {
    return null;
  }
}

/**
 * `u` is the id of the addressee, `u_n` or `un` the user name; `a` names an assignment, `s_u` its
 * student, `c` a class, `p` a post, `ci` a certificate and `un_sub_e_n` a mailing to leave.
 */
export type EmailLink = Partial<
  Record<"u" | "u_n" | "un" | "ui" | "a" | "s_u" | "c" | "p" | "ci" | "un_sub_e_n", string>
>;

/** What the `code` of an e-mail's link says; nothing in it for a missing or damaged code. */
export function readEmailLink(code: string | null | undefined = getUrlParams("code")): EmailLink {
  const query = code && lzStringDecrypt(code);
  return query ? Object.fromEntries(new URLSearchParams(query)) : {};
}
