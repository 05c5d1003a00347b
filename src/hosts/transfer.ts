import type { Transfer } from "../core/host/host";

/** Reports of a transfer that come faster than this help nobody. */
const REPORT_EVERY = 50;

async function fetchFile<Stored>(
  url: string,
  { signal, progressed, completed }: Transfer,
  store: (url: string, content: ReadableStream<Uint8Array<ArrayBuffer>>) => Promise<Stored>,
): Promise<Stored> {
  // Kept here, it need not lie in the browser's cache as well.
  const reply = await fetch(url, { signal, cache: "no-store" });
  if (reply.status !== 200 || !reply.body) throw new Error(`It was answered by ${reply.status}.`);

  const total = Number(reply.headers.get("content-length"));
  let loaded = 0;
  let reported = 0;
  const counter = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
    transform(part, controller) {
      loaded += part.byteLength;
      const isDue = loaded === total || performance.now() - reported > REPORT_EVERY;
      if (total && isDue && !signal?.aborted) {
        reported = performance.now();
        progressed(url, loaded, total);
      }
      controller.enqueue(part);
    },
  });
  const stored = await store(url, reply.body.pipeThrough(counter));
  completed(url, loaded);
  return stored;
}

/**
 * Fetches files, all at the same time, and gives each to `store` while it comes. When one fails,
 * the others end, and what was stored of them is forgotten again.
 */
export async function fetchFiles<Stored>(
  urls: string[],
  transfer: Transfer,
  store: (url: string, content: ReadableStream<Uint8Array<ArrayBuffer>>) => Promise<Stored>,
  forget?: (stored: Stored) => Promise<unknown>,
): Promise<Stored[]> {
  const stop = new AbortController();
  const end = () => stop.abort();
  transfer.signal?.addEventListener("abort", end);
  if (transfer.signal?.aborted) end();

  const all = { ...transfer, signal: stop.signal };
  const running = urls.map((url) =>
    fetchFile(url, all, store).catch((cause) => {
      throw new Error(`Could not load file at ${url}`, { cause });
    }),
  );
  try {
    return await Promise.all(running);
  } catch (reason) {
    end();
    for (const ended of await Promise.allSettled(running)) {
      if (ended.status === "fulfilled") await forget?.(ended.value);
    }
    throw reason;
  } finally {
    transfer.signal?.removeEventListener("abort", end);
  }
}
