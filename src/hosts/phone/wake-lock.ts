import { path } from "../../core/router";

const DELAY = 2000;

/** Keeps the screen on while a lesson is open, also from one lesson to the next. */
export function keepAwakeInLessons(): void {
  let lock: WakeLockSentinel | undefined;
  let check: ReturnType<typeof setTimeout> | undefined;

  async function fit(address: string) {
    const isNeeded = address.includes("/lesson/");
    // The web view ends a lock by itself when the program goes into the background.
    const isHeld = lock !== undefined && !lock.released;
    if (isNeeded && !isHeld) lock = await navigator.wakeLock.request("screen");
    if (!isNeeded && isHeld) await lock!.release();
  }
  const fitSoon = () => {
    clearTimeout(check);
    check = setTimeout(() => fit(location.pathname).catch(console.warn), DELAY);
  };
  path.subscribe(fitSoon);
  document.addEventListener("visibilitychange", fitSoon);
}
