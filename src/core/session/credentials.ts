import { get } from "svelte/store";
import { credentialsStore, NOTHING_REMEMBERED, rememberstore } from "../stores";

/** The host's protected storage of passwords, such as a phone's key store. */
export type CredentialStorage = {
  read(entry: string): Promise<string>;
  write(entry: string, password: string): Promise<void>;
  remove(entry: string): Promise<void>;
};

/** A browser has none: there a password is kept for the run alone. */
const kept = new Map<string, string>();
let protectedStorage: CredentialStorage = {
  read: async (entry) => kept.get(entry) ?? "",
  write: async (entry, password) => void kept.set(entry, password),
  remove: async (entry) => void kept.delete(entry),
};

export function useCredentialStorage(storage: CredentialStorage): void {
  protectedStorage = storage;
}

const REMEMBERED = "remember-me";
const KEPT = "kept-credentials";

type Remembered = { is_remember: boolean; email: string; password: string };

export function setRememberStore({ password, ...shown }: Remembered): Promise<void> {
  rememberstore.set(shown);
  return protectedStorage.write(REMEMBERED, password);
}

export async function updateRememberStore(fields: Partial<Remembered>): Promise<void> {
  const { password, ...shown } = fields;
  rememberstore.update((value) => ({ ...value, ...shown }));
  if (password !== undefined) await protectedStorage.write(REMEMBERED, password);
}

export function resetRememberStore(): Promise<void> {
  rememberstore.set(NOTHING_REMEMBERED);
  return protectedStorage.remove(REMEMBERED);
}

export const rememberedPassword = () => protectedStorage.read(REMEMBERED);

export function storeCredentialsInStore(email: string, password: string): Promise<void> {
  credentialsStore.set({ email });
  return protectedStorage.write(KEPT, password);
}

export async function retrieveCredentialsFromStore() {
  const stored = get(credentialsStore);
  return stored && { email: stored.email, password: await protectedStorage.read(KEPT) };
}
