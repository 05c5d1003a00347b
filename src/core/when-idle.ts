/** Long enough for a weak line to bring what the page itself needs. */
const GRACE = 2000;

/** For what may be needed soon, but must not stand in the way of the page that opens. */
export function whenIdle(run: () => void): void {
  // Safari knows of no idle time.
  setTimeout(() => (globalThis.requestIdleCallback ?? setTimeout)(run), GRACE);
}
