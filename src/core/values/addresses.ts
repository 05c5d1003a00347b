/** The value of a query parameter of the page's address, or null. */
export function getUrlParams(name: string): string | null {
  return new URLSearchParams(globalThis.location?.search).get(name);
}

export function removeHttp(address: string): string {
  return address.replace(/^https?:\/\//, "");
}

/** The parts of an address; nothing for one that depends on the page's own, unless that is given. */
function readAddress(address: string, page?: string): URL | undefined {
  try {
    return new URL(address, page);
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

/**
 * The complete address of a web page or file that somebody else has stored, such as a link beside
 * their homework. Nothing for any other text: it is shown, but leads nowhere.
 */
export function webAddress(stored: string | null | undefined): string | undefined {
  const text = stored?.trim() ?? "";
  // A colon also comes before the number of a port.
  const isComplete = /^(\/|[a-z][a-z\d+.-]*:(?!\d))/i.test(text);
  const address = isComplete ? text : `https://${text}`;
  const { protocol = "" } = readAddress(address, globalThis.location?.href) ?? {};
  return ["http:", "https:"].includes(protocol) ? address : undefined;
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
