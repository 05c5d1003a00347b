import { LEARNING_API } from "../settings";

/** Known to some browsers only. */
type Connection = { effectiveType?: string; downlink?: number };

/** Writes to the console what the web view knows of its connection. */
export function checkNetworkBandwidth(): void {
  const { effectiveType, downlink }: Connection = Reflect.get(navigator, "connection") ?? {};
  const speed = downlink === undefined ? "unknown" : `${downlink} Mbps`;
  const status = navigator.onLine ? "online" : "offline";
  console.log(`Connection: ${effectiveType ?? "unknown"}, ${status}, downlink ${speed}`);
}

/** The web view's own word on the connection, without asking anybody. */
export function checkInternetStatus(): boolean {
  checkNetworkBandwidth();
  return navigator.onLine;
}

/** Whether the learning API answers. Never rejects. */
export async function checkInternet(): Promise<boolean> {
  const isThere = await fetch(`${LEARNING_API}internet/check`).then(
    (reply) => reply.status === 200,
    () => false,
  );
  console.log(isThere ? "Internet is available" : "No internet connection");
  return isThere;
}

/** Whether the server answers from which the program itself comes. Never rejects. */
export function isProgramServed(): Promise<boolean> {
  return fetch(document.baseURI, { method: "HEAD", cache: "no-store" }).then(
    ({ ok }) => ok,
    () => false,
  );
}

const LOOK_AGAIN_AFTER = 5000;

/**
 * Calls back when that server answers again, having been out of reach. Returns what ends the wait.
 * A browser notices few of the lines that are lost and come back, so it is asked now and then.
 */
export function onceServedAgain(callback: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  let wasGone = false;
  let isOver = false;

  async function look() {
    clearTimeout(timer);
    const isServed = await isProgramServed();
    if (isOver) return;
    if (!isServed) {
      wasGone = true;
      timer = setTimeout(look, LOOK_AGAIN_AFTER);
    } else if (wasGone) {
      end();
      callback();
    }
  }
  function end() {
    isOver = true;
    clearTimeout(timer);
    removeEventListener("online", look);
  }

  addEventListener("online", look);
  void look();
  return end;
}
