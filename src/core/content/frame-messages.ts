import { isOwnOrigin } from "./trusted-hosts";

/**
 * Messages from the pages that the program shows in frames. Other windows can post to this one
 * too, so a message counts only when it comes from the frame itself, from the content host or from
 * the program's own origin.
 */
function isTrusted({ source, origin }: MessageEvent, frame: HTMLIFrameElement | null): boolean {
  if (source && source === frame?.contentWindow) return true;
  return isOwnOrigin(origin);
}

/** Hears the trusted messages while a frame may speak; returns what ends the listening. */
export function listenToFrame(
  findFrame: () => HTMLIFrameElement | null,
  hear: (data: unknown) => void,
): () => void {
  const listener = (event: MessageEvent) => {
    if (isTrusted(event, findFrame())) hear(event.data);
  };
  addEventListener("message", listener);
  return () => removeEventListener("message", listener);
}

/** The `message` of JSON text; nothing for plain texts and for objects. */
export function messageIn(data: unknown): unknown {
  if (typeof data !== "string") return;
  try {
    return JSON.parse(data)?.message;
  } catch {
    // Plain texts are compared as a whole by those who know them.
  }
}
