import { get } from "svelte/store";
import { rememberedPassword } from "../core/credentials";
import { emailStore, rememberstore } from "../core/stores";
import type { Credentials } from "./CredentialForm.svelte";

/** The user whom an e-mailed link names; empty when it names none or cannot be read. */
export async function userOfLink(code: string): Promise<string> {
  try {
    const { default: compression } = await import("lz-string");
    // In an address a plus sign stands for a blank, and the code has no blanks.
    const text = compression.decompressFromBase64(code.replaceAll(" ", "+"));
    const fields = new URLSearchParams(text ?? "");
    return fields.get("u_n") || fields.get("un") || "";
  } catch {
    return "";
  }
}

/** What the sign-in form starts with: the user of an e-mailed link, else who is remembered. */
export async function firstCredentials(): Promise<Credentials> {
  const code = get(emailStore)?.emailURLCode;
  const remembered = get(rememberstore)?.email ?? "";
  const email = code ? await userOfLink(code) : remembered;
  return { email, password: email === remembered ? await rememberedPassword() : "" };
}
