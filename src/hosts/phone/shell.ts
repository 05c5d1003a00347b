import type { Host, PasswordStorage } from "../../core/host/host";

/**
 * What the phone's shell adds to the web view, which keeps files and transfers by itself. The shell
 * comes with "phone-shell.js"; each part may be missing, and in a plain browser all of them are.
 */
type PhoneShell = {
  /** The version text of the installed app. */
  version?: string;
  passwords?: PasswordStorage;
  google?: Host["google"];
  messages?: Host["messages"];
  /** In kibibytes. */
  freeDiskSpace?(): Promise<number>;
  /** Asks where to save; resolves with the path. */
  saveFile?(content: Blob, name: string): Promise<string>;
  /** The in-app browser. */
  open?(address: string, target: string, options: string): WindowProxy | null;
  /** Each report is a text: "connected: 1", "connected: 0" or "key|17|C". */
  listenToClickers?(report: (text: string) => void, fail: (reason: unknown) => void): void;
  push?: PushPlugin;
};

type PushPlugin = {
  init(options: object): {
    on(event: "registration", hear: (registration: { registrationId: string }) => void): void;
    on(event: "notification", hear: (notification: unknown) => void): void;
    on(event: "error", hear: (error: unknown) => void): void;
  };
};

export const shell = (): PhoneShell => Reflect.get(globalThis, "phoneShell") ?? {};

const load = () =>
  new Promise<void>((resolve) => {
    document.addEventListener("deviceready", () => resolve());
    const script = document.createElement("script");
    script.src = "/phone-shell.js";
    script.addEventListener("error", () => resolve());
    document.head.append(script);
  });

let loading: Promise<void> | undefined;

/** Settles when the shell has told that it is ready, or when there is none. */
export const shellReady = () => (loading ??= load());
