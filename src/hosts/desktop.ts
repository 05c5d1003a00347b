import type { Host, ShellMessage } from "../core/host/host";
import { isServerApp } from "../core/settings";
import { browser } from "./browser";
import { deviceRefusals } from "./device-roles";

/** The message channel that the desktop shell offers to the page it holds. */
export type DesktopShell = {
  send(channel: "message-from-renderer", message: ShellMessage): void;
  on(channel: "message-from-main", listener: (message: ShellMessage) => void): () => void;
  /** The address under which the shell serves its folders; empty when the page's own does. */
  sendSync(channel: "get-path"): string;
};

const shell = () => Reflect.get(globalThis, "desktopShell") as DesktopShell;
const base = () => shell().sendSync("get-path") || location.origin;

/** The shell's folders, and the names under which it serves them. */
const FOLDERS = { players: "userdir", data: "userdata" };

/** The program in the desktop shell. */
export const host: Host = {
  ...browser,
  libraries: () => `${base()}/rootdir/libraries/`,
  /** A page that the shell serves cannot load the shell's own files by their path. */
  loadable(address) {
    for (const [folder, served] of Object.entries(FOLDERS)) {
      const [before, ...rest] = address.split(`\\${folder}\\`);
      if (before.startsWith("file:") && rest.length) {
        return `${base()}/${served}/${rest.join(`/${folder}/`).replaceAll("\\", "/")}`;
      }
    }
    return address;
  },
  savesByLink: isServerApp,
  isShared: true,
  refusals: deviceRefusals,
  shell: {
    send: (message) => shell().send("message-from-renderer", message),
    listen: (listener) => shell().on("message-from-main", listener),
  },
};
