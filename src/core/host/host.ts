import type { Role } from "../enums";
import type { TextKey } from "../language";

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

  /** What keeps lessons on this machine; a browser keeps none. */
  device?: Device;
  /** Goes over to what is stored here when the connection is lost, and back, by itself. */
  followsConnection?: boolean;
  /** Settles when the machine can say whether there is a connection; most can at once. */
  ready?(): Promise<void>;
  /** A computer of the school: several people work at it, one after the other. */
  isShared?: boolean;
  /** Who cannot work here, with the text key of what they are told. */
  refusals: Partial<Record<Role, TextKey>>;

  /** The program around the page; it exists on the desktop alone. */
  shell?: Shell;
  /** The classroom's own server answers in the place of the one on the internet. */
  classroom?: ClassroomServer;
  /** The Google session that a phone keeps. */
  google?: { signIn(): Promise<GoogleAccount>; signOut(): Promise<unknown> };
  /** Reads the SMS with a code when it comes. */
  messages?: MessageReader;
  /** Lets the school's notifications reach a phone while the program is closed. */
  setupPushNotifications?(
    onError: (error: unknown) => void,
    onNotification: (notification: unknown) => void,
  ): void;
};

/** Protected storage, such as a phone's key store. */
export type PasswordStorage = {
  read(entry: string): Promise<string>;
  write(entry: string, password: string): Promise<void>;
  remove(entry: string): Promise<void>;
};

export type GoogleAccount = { email: string; id_token: string; display_name?: string };

type MessageReader = {
  /** The next SMS that is meant for this app. */
  next(): Promise<string>;
  stop?(): Promise<unknown>;
};

/** One row of the local database, by the names of its columns. */
export type Row = Record<string, unknown>;

/** A file from elsewhere; `guid` is its name here. Some hosts hand out its content, too. */
export type StoredFile = { url: string; guid: string; data?: Uint8Array<ArrayBuffer> };

/** What a transfer of several files tells while it runs. */
export type Transfer = {
  /** Ends every transfer of the call: a pause, a cancel. */
  signal?: AbortSignal;
  progressed(url: string, loaded: number, total: number): void;
  completed(url: string, fileSize: number): void;
};

/**
 * A database and a file store. Features reach them through `dbConn`, which brings the database up
 * to date first.
 */
export type Device = {
  /** Called once, before anything else; settles when the database can be asked. */
  open(): Promise<void>;
  /** Runs a text of statements the way this host does it; gives the rows of each. */
  queryDatabase(text: string): Promise<Row[][]>;
  /** Writes the whole script or nothing of it; rejects when it did not happen. */
  writeDatabase(script: string): Promise<void>;
  /** Fetches files, all at the same time; the packages of content players stay in memory. */
  downloadFiles(urls: string[], transfer: Transfer, isPlayer: boolean): Promise<StoredFile[]>;
  /** Stores what `downloadFiles` left in memory, on hosts where it does so. */
  writeFiles?(files: StoredFile[]): Promise<StoredFile[]>;
  /** For each file its content or an address that a frame can load. */
  readFiles(files: StoredFile[]): Promise<StoredContent[]>;
  /** Unpacks a package into a folder, in place of what is there; gives its first page's address. */
  extractZip(archive: StoredContent, folder?: string): Promise<string>;
  deleteFiles(guids: string[]): Promise<void>;
  /** Lets people choose a package of courses and stores it; false when none was. */
  importPackage?(): Promise<boolean>;
  /** Empties the database and the file store. */
  deleteAllData(): Promise<void>;
  /** -1 when the host cannot tell. */
  availableStorageBytes(): Promise<number>;
};
export type StoredContent = string | Uint8Array<ArrayBuffer>;

export type ShellMessage = { name: string; data?: string };
type Shell = {
  send(message: ShellMessage): void;
  /** Returns what ends the listening. */
  listen(listener: (message: ShellMessage) => void): () => void;
};

export type ClassroomServer = {
  /** Whether this computer's clock is right: work is stored under its times. */
  checkDate(): Promise<{ data: { is_valid?: boolean } }>;
  /** Looks for the clicker station at once; it is looked for every few seconds anyway. */
  tryClickerConnection(): void;
};

/** Chosen before the first page is made; no module reads it while it loads. */
export let host: Host;

export function useHost(chosen: Host): void {
  host = chosen;
}
