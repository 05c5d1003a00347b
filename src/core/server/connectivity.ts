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
 * Calls back when a server answers again that was out of reach, at once where that has happened
 * `since`. Returns what ends the wait. A browser notices few of the lines that are lost and come back,
 * so it is asked now and then: once for all who wait.
 */
function onceBack(isThere: () => Promise<boolean>) {
  const waiting = new Set<() => void>();
  let timer: ReturnType<typeof setTimeout>;
  let isLooking = false;
  let wasGone = false;
  let backAt = 0;

  async function look() {
    if (isLooking) return;
    clearTimeout(timer);
    isLooking = true;
    const isBack = await isThere();
    isLooking = false;
    const isWanted = waiting.size > 0;
    if (isBack && wasGone) {
      backAt = Date.now();
      const callbacks = [...waiting];
      waiting.clear();
      for (const callback of callbacks) callback();
    }
    wasGone = !isBack && isWanted;
    if (wasGone) timer = setTimeout(look, LOOK_AGAIN_AFTER);
    if (waiting.size === 0) removeEventListener("online", look);
  }

  return (callback: () => void, since = Date.now()) => {
    if (backAt > since) {
      callback();
      return;
    }
    waiting.add(callback);
    addEventListener("online", look);
    void look();
    return () => void waiting.delete(callback);
  };
}

/** For files of the program. */
export const onceServedAgain = onceBack(isProgramServed);
/** For what the learning API gives. */
export const onceAnsweredAgain = onceBack(checkInternet);
