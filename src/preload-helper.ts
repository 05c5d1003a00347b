/**
 * Stands around every `import()` of the built program, in the place of the bundler's own helper. What
 * a module imports is remembered by browsers, also that it was lost: until the page starts anew they
 * never ask for it again. So the files come by `fetch` first, which forgets, and `import()` finds
 * them in the browser's store.
 */

/** The files that have come or are on their way, by their addresses. */
const files = new Map<string, Promise<void>>();

// A shell gives its own files under addresses that `fetch` may not know; none of them is ever lost.
const isServed = location.protocol.startsWith("http");

async function bringScript(address: string): Promise<void> {
  const look = async (cache: RequestCache) => {
    const reply = await fetch(address, { cache });
    // The browser stores only what was read to its end.
    await reply.arrayBuffer();
    return reply.ok && reply.headers.get("content-type")?.includes("javascript");
  };
  // The sign-in page of a Wi-Fi, or the start page in the place of a missing file, may be stored.
  if (!(await look("default")) && !(await look("reload"))) {
    throw new Error(`Something else was given as "${address}".`);
  }
}

function bringStyles(href: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const link = Object.assign(document.createElement("link"), { rel: "stylesheet", href });
    link.onload = () => resolve();
    link.onerror = () => {
      link.remove();
      reject(new Error(`"${href}" was not given.`));
    };
    document.head.append(link);
  });
}

function bring(address: string): Promise<void> {
  const known = files.get(address);
  if (known) return known;
  const isInPage = document.querySelector(`[src="${address}"], [href="${address}"]`);
  const coming = isInPage
    ? Promise.resolve()
    : address.endsWith(".css")
      ? bringStyles(address)
      : bringScript(address);
  files.set(address, coming);
  coming.catch(() => files.delete(address));
  return coming;
}

export async function __vitePreload<Module>(
  load: () => Promise<Module>,
  needed: string[] = [],
): Promise<Module> {
  const addresses = needed.map((file) => import.meta.env.BASE_URL + file);
  await Promise.all(addresses.filter((a) => isServed || a.endsWith(".css")).map(bring));
  return load();
}
