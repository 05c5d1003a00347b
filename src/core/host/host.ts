import type { Role } from "../enums";

/**
 * The machine under the program: what it can do, and how people work at it. Whoever needs
 * something of the machine asks here and never where the program runs. The build flags in
 * `settings` are for what a build offers its people.
 */
export type Host = {
  /** Offers content for saving under a name; resolves with the place where it went. */
  save(content: Blob, name: string): Promise<string>;
  /** Keeps content for a while; resolves with an address that a frame can load. */
  show(content: Blob, name: string): Promise<string>;
  passwords: PasswordStorage;

  /** The address of the folder with the libraries that offline content uses; ends in "/". */
  libraries(): string;
  /** Turns the address of stored content into one that a frame can load, where they differ. */
  loadable?(address: string): string;
  /** Documents have the address of the file itself, so that a link saves them. */
  savesByLink?: boolean;

  /** Goes over to what is stored here when the connection is lost, and back, by itself. */
  followsConnection?: boolean;
  /** A computer of the school: several people work at it, one after the other. */
  isShared?: boolean;
  /** Who cannot work here, with the text key of what they are told. */
  refusals: Partial<Record<Role, string>>;

  /** The program around the page; it exists on the desktop alone. */
  shell?: Shell;
  /** The classroom's own server answers in the place of the one on the internet. */
  classroom?: ClassroomServer;
  /** The Google session that a phone keeps. */
  google?: { signOut(): Promise<unknown> };
  /** Reads the SMS with a code when it comes. */
  messages?: MessageReader;
};

/** Protected storage, such as a phone's key store. */
export type PasswordStorage = {
  read(entry: string): Promise<string>;
  write(entry: string, password: string): Promise<void>;
  remove(entry: string): Promise<void>;
};

export type MessageReader = {
  /** The next SMS that is meant for this app. */
  next(): Promise<string>;
  stop?(): Promise<unknown>;
};

export type ShellMessage = { name: string; data?: string };
export type Shell = {
  send(message: ShellMessage): void;
  /** Returns what ends the listening. */
  listen(listener: (message: ShellMessage) => void): () => void;
};

export type ClassroomServer = {
  /** Whether this computer's clock is right: work is stored under its times. */
  checkDate(): Promise<{ data: { is_valid?: boolean } }>;
};

/** Chosen before the first page is made; no module reads it while it loads. */
export let host: Host;

export function useHost(chosen: Host): void {
  host = chosen;
}
