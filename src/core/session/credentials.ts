import { get } from "svelte/store";
import { host } from "../host/host";
import { credentialsStore, NOTHING_REMEMBERED, rememberstore } from "../stores";

/** Under these names the host protects the passwords. */
const REMEMBERED = "remember-me";
const KEPT = "kept-credentials";

type Remembered = { is_remember: boolean; email: string; password: string };

export function setRememberStore({ password, ...shown }: Remembered): Promise<void> {
  rememberstore.set(shown);
  return host.passwords.write(REMEMBERED, password);
}

export async function updateRememberStore(fields: Partial<Remembered>): Promise<void> {
  const { password, ...shown } = fields;
  rememberstore.update((value) => ({ ...value, ...shown }));
  if (password !== undefined) await host.passwords.write(REMEMBERED, password);
}

export function resetRememberStore(): Promise<void> {
  rememberstore.set(NOTHING_REMEMBERED);
  return host.passwords.remove(REMEMBERED);
}

export const rememberedPassword = () => host.passwords.read(REMEMBERED);

export function storeCredentialsInStore(email: string, password: string): Promise<void> {
  credentialsStore.set({ email });
  return host.passwords.write(KEPT, password);
}

export async function retrieveCredentialsFromStore() {
  return { email: get(credentialsStore).email, password: await host.passwords.read(KEPT) };
}
