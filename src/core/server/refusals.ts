import { getLang, getLangOfComputedKey } from "../language";
import type { ApiReply } from "../records";

export type Refusal = Pick<ApiReply, "error_code" | "error_message">;
export type TextOf = (refusal: Refusal) => string | undefined;

/** With these codes the server's message is a text key. */
export const namesText = ({ error_code }: Refusal) => error_code === -2 || error_code === -10;

/** The server's message in the user's language; one that is no text key stands as it is. */
export const serverText: TextOf = ({ error_message }) =>
  error_message ? (getLangOfComputedKey(error_message) ?? error_message) : getLang("system_error");

export const usualText: TextOf = (refusal) =>
  namesText(refusal) ? serverText(refusal) : getLang("system_error");

/** For those who work in English, as the server does. */
export const serverWords: TextOf = ({ error_message }) => error_message || getLang("system_error");
