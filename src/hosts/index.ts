import { type Host, useHost } from "../core/host/host";
import { browser } from "./browser";

function findHost(): Promise<{ host: Host }> | { host: Host } {
  // The bundler drops what follows a comparison that is false in this build.
  if (import.meta.env.VITE_HOST === "phone") return import("./phone");
  if (import.meta.env.VITE_HOST !== "desktop") return { host: browser };
  // The desktop's program is also what a classroom server gives to the browsers of its class.
  return "desktopShell" in globalThis ? import("./desktop") : import("./classroom");
}

/** Finds out under which host the program runs; nobody asks that again. */
export async function chooseHost(): Promise<void> {
  useHost((await findHost()).host);
}
