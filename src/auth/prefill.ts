import { get } from "svelte/store";
import { rememberedPassword } from "../core/session/credentials";
import { emailStore, rememberstore } from "../core/stores";
import type { Credentials } from "./CredentialForm.svelte";

/** The user whom an e-mailed link names; empty when it names none or cannot be read. */
async function userOfLink(code: string): Promise<string> {
  // Few visitors come by such a link: its reader is no part of the first page.
  const { readEmailLink } = await import("../core/values/compact-values");
  const { u_n, un } = readEmailLink(code);
  return u_n || un || "";
}

/** What the sign-in form starts with: the user of an e-mailed link, else who is remembered. */
export async function firstCredentials(): Promise<Credentials> {
  const code = get(emailStore).emailURLCode;
  const remembered = get(rememberstore).email ?? "";
  const email = code ? await userOfLink(code) : remembered;
  return { email, password: email === remembered ? await rememberedPassword() : "" };
}
