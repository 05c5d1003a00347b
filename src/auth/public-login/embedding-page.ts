import { EMBEDDING_SITE } from "../../core/settings";
import type { Credentials } from "../CredentialForm.svelte";

/** The other learning site around "/public-login"; no other window is spoken to, or heard. */
const origin = () => EMBEDDING_SITE && new URL(EMBEDDING_SITE, location.href).origin;

export function tellEmbeddingPage(message: unknown): void {
  const to = origin();
  if (to) parent.postMessage(message, to);
}

/** Hears whom the site wants to sign in; returns what ends the listening. */
export function hearEmbeddingPage(hear: (credentials: Credentials) => void): () => void {
  const listener = ({ origin: from, data }: MessageEvent) => {
    if (from === origin() && data?.email && data?.password) {
      hear({ email: String(data.email), password: String(data.password) });
    }
  };
  addEventListener("message", listener);
  return () => removeEventListener("message", listener);
}
