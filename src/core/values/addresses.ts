/** The value of a query parameter of the page's address, or null. */
export function getUrlParams(name: string): string | null {
  return new URLSearchParams(globalThis.location?.search).get(name);
}

export function removeHttp(address: string): string {
  return address.replace(/^https?:\/\//, "");
}

/** The parts of a complete address; nothing for one that depends on the page's own. */
function readAddress(address: string): URL | undefined {
  try {
    return new URL(address);
  } catch {
    return undefined;
  }
}

/**
 * Whether an address may be opened, framed or linked. Those that others typed could hold a
 * script, which would run with the program's rights.
 */
export function isSafeAddress(address: string): boolean {
  const { protocol, pathname = "" } = readAddress(address) ?? {};
  if (protocol === "data:") return pathname.startsWith("image/");
  return protocol !== "javascript:" && protocol !== "vbscript:";
}

/** The address as a frame needs it; empty when it must not be opened. */
export function urlValidation(address: string): string {
  if (!isSafeAddress(address)) return "";
  let complete = /https?:\/\//.test(address) ? address : `https://${address}`;
  if (complete.includes("youtube")) {
    complete += `${complete.includes("?") ? "&" : "?"}enablejsapi=1&rel=0`;
  }
  return complete.replace("///", "//");
}
