/** The message channel that the desktop shell offers to the page it holds. */
export type ShellChannel = {
  send(channel: "message-from-renderer", message: ShellMessage): void;
  on(channel: "message-from-main", listener: (message: ShellMessage) => void): () => void;
  /** The address under which the shell serves its folders; empty when the page's own does. */
  sendSync(channel: "get-path"): string;
};
export type ShellMessage = { name: string; data?: string };

declare global {
  var desktopShell: ShellChannel | undefined;
}

/** Tells the desktop shell something; elsewhere nobody listens. */
export function sendIPCMessage(message: ShellMessage): void {
  globalThis.desktopShell?.send("message-from-renderer", message);
}

/** Returns what ends the listening. */
export function onShellMessage(listener: (message: ShellMessage) => void): () => void {
  return globalThis.desktopShell?.on("message-from-main", listener) ?? (() => {});
}
