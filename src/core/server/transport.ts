export type HeaderSet = Record<string, string | number>;

/** One server call, as the gateway builds it. */
export type ApiRequest = {
  type: "post" | "get";
  /** The operation's path, relative to the base address of its back end. */
  api: string;
  params: Record<string, unknown>;
  header: HeaderSet;
  isCache: boolean;
  isLoader: boolean;
  isCms: boolean;
  isMute: boolean;
  isImportant: boolean;
  isPressed: boolean;
  /** Somebody waits for it: where the session is over, it leads them to the sign-in. */
  isAwaited: boolean;
  onUploadProgress?: (percentage: number) => void;
};

/** Why a request brought no reply: `status` is the server's, or nothing when it never answered. */
export class RequestFailure extends Error {
  constructor(
    readonly status?: number,
    readonly isCancelled = false,
  ) {
    super(status ? `The server answered ${status}.` : "No reply came.");
  }
}

type Message = {
  method: string;
  url: string;
  headers: Record<string, string | number>;
  body?: string | FormData;
  signal?: AbortSignal;
  onUploadProgress?: (percentage: number) => void;
  /** Its reply is a file, of which this is told how much has come, where the server says how long it is. */
  onFileProgress?: (percentage: number) => void;
  /** Asked after a short silence, and now and then while it lasts. */
  isLineDead?: () => Promise<boolean>;
};

/** A dead line may not say so. Servers answer earlier, and what is long comes bit by bit. */
const LONGEST_SILENCE = 120_000;
/** Then it may be dead. */
const DOUBTFUL_SILENCE = 3000;
const ASK_AGAIN_AFTER = 5000;
/**
 * From then on it is, if nobody answers. A server that restarts refuses new requests for a moment, and
 * still answers those that it has. What a device has comes in sight within twenty seconds, though.
 */
const DEAD_SILENCE = 12_000;
/** In bytes a millisecond: what has left the page lies in the machine's queue, and the question behind it. */
const SLOWEST_LINE = 10;

/** Sends one request; resolves with its reply: a file, or read as JSON where it is. */
export function transmit(message: Message): Promise<unknown> {
  const { method, url, headers, body, signal, onUploadProgress, onFileProgress } = message;
  const { isLineDead } = message;
  // It may be given up before it can go out again.
  if (signal?.aborted) return Promise.reject(new RequestFailure(undefined, true));
  return new Promise((resolve, reject) => {
    // `fetch` cannot tell how much of an upload has left.
    const request = new XMLHttpRequest();
    request.open(method.toUpperCase(), url);
    for (const [name, value] of Object.entries(headers)) {
      request.setRequestHeader(name, String(value));
    }
    if (onUploadProgress) request.upload.onprogress = inPercent(onUploadProgress);
    if (onFileProgress) {
      request.responseType = "blob";
      request.onprogress = inPercent(onFileProgress);
    }
    request.onload = () => {
      const { status } = request;
      if (status < 200 || status > 299) reject(new RequestFailure(status));
      else resolve(onFileProgress ? request.response : read(request.responseText));
    };
    const lose = () => reject(new RequestFailure());
    request.onerror = lose;
    // Chromium's network gives up with this event, also where no time was set.
    request.ontimeout = lose;
    request.onabort = () => reject(new RequestFailure(undefined, true));
    signal?.addEventListener("abort", () => request.abort());

    const giveUp = () => {
      lose();
      request.abort();
    };
    let silence: ReturnType<typeof setTimeout>[] = [];
    let uploaded = 0;
    const listen = () => {
      silence.forEach(clearTimeout);
      const timers = [setTimeout(giveUp, LONGEST_SILENCE)];
      let aliveAt = Date.now();
      const doubt = async () => {
        const isDead = await isLineDead!();
        if (silence !== timers) return;
        const patience = DEAD_SILENCE + uploaded / SLOWEST_LINE;
        if (!isDead) aliveAt = Date.now();
        else if (Date.now() - aliveAt >= patience) return giveUp();
        timers.push(setTimeout(doubt, ASK_AGAIN_AFTER));
      };
      if (isLineDead) timers.push(setTimeout(doubt, DOUBTFUL_SILENCE));
      silence = timers;
    };
    listen();
    request.addEventListener("progress", listen);
    const follow = ({ loaded }: ProgressEvent) => {
      uploaded = loaded;
      listen();
    };
    if (body) request.upload.addEventListener("progress", follow);
    request.onloadend = () => {
      silence.forEach(clearTimeout);
      silence = [];
    };
    request.send(body);
  });
}

const inPercent =
  (tell: (percentage: number) => void) =>
  ({ loaded, total }: ProgressEvent) => {
    if (loaded && total) tell((loaded / total) * 100);
  };

function read(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
