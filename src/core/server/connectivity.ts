import { host } from "../host/host";
import { LEARNING_API } from "../settings";
import { oneAtATime } from "../values/one-at-a-time";

/** So small a question is answered sooner, or the line is dead. */
const PATIENCE = 12_000;
/** Until then it has not been waiting for a connection. */
const AT_ONCE = 3000;

/**
 * A browser opens six connections to a host, which six slow requests hold. For what differs from them
 * in bringing cookies it opens others.
 */
function passOthers(address: string, signal: AbortSignal): Promise<unknown> {
  const { baseURI } = document;
  const isOwn = new URL(address, baseURI).origin === new URL(baseURI).origin;
  return fetch(address, { mode: "no-cors", credentials: isOwn ? "omit" : "include", signal });
}

/** Whether the learning API answers, however slowly. Never rejects. */
export const checkInternet = oneAtATime(async (): Promise<boolean> => {
  const address = `${LEARNING_API}internet/check`;
  const patience = new AbortController();
  const { signal } = patience;
  let isSlow = false;
  const timers = [
    setTimeout(() => patience.abort(), PATIENCE),
    setTimeout(
      () => passOthers(address, signal).then(() => (isSlow = true), console.warn),
      AT_ONCE,
    ),
  ];
  const isThere = await fetch(address, { signal }).then(
    (reply) => reply.status === 200,
    () => isSlow,
  );
  timers.forEach(clearTimeout);
  console.log(isThere ? "Internet is available" : "No internet connection");
  return isThere;
});

/** Whether the server answers from which the program itself comes. Never rejects. */
export function isProgramServed(): Promise<boolean> {
  const signal = AbortSignal.timeout(PATIENCE);
  return fetch(document.baseURI, { method: "HEAD", cache: "no-store", signal }).then(
    ({ ok }) => ok,
    () => false,
  );
}

/** Whether anything answers there; another host tells a page no more than that. Never rejects. */
export async function isReachable(address: string): Promise<boolean> {
  // Without an address the page itself would be asked, which a device keeps.
  if (!address) return false;
  const signal = AbortSignal.timeout(PATIENCE);
  return fetch(address, { method: "HEAD", mode: "no-cors", signal }).then(
    () => true,
    () => false,
  );
}

const LOOK_AGAIN_AFTER = 5000;

type Waiting = {
  /** One reply alone may be lost: the server was perhaps there all the time. */
  isForReply: boolean;
  /** Others who wait look, too: nobody's pause may end with theirs. */
  from: number;
};

/**
 * Calls back when a server answers again that was out of reach, at once where that has happened
 * `since`. Returns what ends the wait. A browser notices few of the lines that are lost and come back,
 * so it is asked now and then: once for all who wait.
 */
function onceBack(isThere: () => Promise<boolean>) {
  const waiting = new Map<() => void, Waiting>();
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
    const isReturn = isBack && wasGone;
    if (isReturn) backAt = Date.now();
    for (const [callback, wait] of [...waiting]) {
      const hasPaused = performance.now() - wait.from >= LOOK_AGAIN_AFTER;
      if (isReturn || (isBack && wait.isForReply && hasPaused)) {
        waiting.delete(callback);
        callback();
      }
    }
    wasGone = !isBack && isWanted;
    const isSoon = [...waiting.values()].some(({ isForReply }) => isForReply);
    if (wasGone || isSoon) timer = setTimeout(look, LOOK_AGAIN_AFTER);
    if (waiting.size === 0) globalThis.removeEventListener?.("online", look);
  }

  return (callback: () => void, since = Date.now(), isForReply = false) => {
    if (backAt > since) {
      callback();
      return;
    }
    waiting.set(callback, { isForReply, from: performance.now() });
    globalThis.addEventListener?.("online", look);
    void look();
    return () => void waiting.delete(callback);
  };
}

/** For files of the program. */
export const onceServedAgain = onceBack(isProgramServed);
/** For what the learning API gives, or in its place the classroom's server, which serves the program. */
export const onceAnsweredAgain = onceBack(() =>
  host?.classroom ? isProgramServed() : checkInternet(),
);
/** For what was sent at that time and got no reply: it can go out again, after a pause at least. */
export const onceSendable = (callback: () => void, sentAt: number) =>
  onceAnsweredAgain(callback, sentAt, true);
