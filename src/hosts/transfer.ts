import type { Transfer } from "../core/host/host";

/** Reports of a transfer that come faster than this help nobody. */
const REPORT_EVERY = 50;

/** What comes of a file; each piece holds until the next one is asked for. */
export type Pieces = AsyncIterable<Uint8Array<ArrayBuffer>>;

type Body = ReadableStream<Uint8Array<ArrayBuffer>>;

const PIECE = 256 * 1024;

/** Reads into the memory that it is given; older web views give every piece memory of its own. */
function readerOf(body: Body) {
  try {
    const reader = body.getReader({ mode: "byob" });
    return { reader, read: (room: Uint8Array<ArrayBuffer>) => reader.read(room) };
  } catch {
    const reader = body.getReader();
    return { reader, read: () => reader.read() };
  }
}

/** A phone has less memory than a film is large: every piece comes into the same. */
async function* piecesOf(body: Body): AsyncGenerator<Uint8Array<ArrayBuffer>> {
  const { reader, read } = readerOf(body);
  let room = new Uint8Array(PIECE);
  try {
    for (;;) {
      const { value, done } = await read(room);
      if (done) return;
      yield value!;
      room = new Uint8Array(value!.buffer);
    }
  } finally {
    await reader.cancel();
  }
}

async function fetchFile<Stored>(
  url: string,
  { signal, progressed, completed }: Transfer,
  store: (url: string, content: Pieces) => Promise<Stored>,
): Promise<Stored> {
  // Kept here, it need not lie in the browser's cache as well.
  const reply = await fetch(url, { signal, cache: "no-store" });
  if (reply.status !== 200 || !reply.body) throw new Error(`It was answered by ${reply.status}.`);

  const total = Number(reply.headers.get("content-length"));
  let loaded = 0;
  let reported = 0;
  async function* counted(body: Body) {
    for await (const piece of piecesOf(body)) {
      loaded += piece.byteLength;
      const isDue = loaded === total || performance.now() - reported > REPORT_EVERY;
      if (total && isDue && !signal?.aborted) {
        reported = performance.now();
        progressed(url, loaded, total);
      }
      yield piece;
    }
  }
  const stored = await store(url, counted(reply.body));
  completed(url, loaded);
  return stored;
}

/** The whole file, for those who can do nothing with a part of it. */
export async function wholeOf(content: Pieces): Promise<Uint8Array<ArrayBuffer>> {
  const pieces: Uint8Array<ArrayBuffer>[] = [];
  for await (const piece of content) pieces.push(piece.slice());
  return new Uint8Array(await new Blob(pieces).arrayBuffer());
}

/**
 * Fetches files, all at the same time, and gives each to `store` while it comes. When one fails,
 * the others end, and what was stored of them is forgotten again.
 */
export async function fetchFiles<Stored>(
  urls: string[],
  transfer: Transfer,
  store: (url: string, content: Pieces) => Promise<Stored>,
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
