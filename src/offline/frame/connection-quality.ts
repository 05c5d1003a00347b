import { CONTENT_HOST } from "../../core/settings";

export type ConnectionQuality = "good" | "slow" | "unstable" | "no-bandwidth";

const SLOW_FROM = 1500;
const UNSTABLE_FROM = 3000;
const PROBE_AGAIN_AFTER = 3000;
/** A single odd reply says nothing: this many in a row must be on the same side. */
const AGREEMENT = 2;

const isBad = (quality: ConnectionQuality) => quality === "unstable" || quality === "no-bandwidth";

/** Times a request to the content server's root. */
async function probe(): Promise<ConnectionQuality> {
  const address = new URL("/", new URL(CONTENT_HOST, location.href));
  const start = performance.now();
  const isAnswered = await fetch(address, { method: "HEAD", cache: "no-store" }).then(
    ({ ok }) => ok,
    () => false,
  );
  const time = performance.now() - start;
  if (!isAnswered) return "no-bandwidth";
  if (time >= UNSTABLE_FROM) return "unstable";
  return time >= SLOW_FROM ? "slow" : "good";
}

/** The run under way; whoever ends it clears or replaces it. */
let currentRun: object | undefined;
// Both outlive a run: one that was ended early leaves what it has seen to the next.
let agreeing = 0;
let wasBad = false;

async function run(report: (quality: ConnectionQuality) => void): Promise<void> {
  const ownRun = (currentRun = {});
  while (currentRun === ownRun) {
    const quality = await probe();
    if (currentRun !== ownRun) return;
    agreeing = isBad(quality) === wasBad ? agreeing + 1 : 1;
    wasBad = isBad(quality);
    if (agreeing >= AGREEMENT) {
      agreeing = 0;
      if (!wasBad) currentRun = undefined;
      report(quality);
    }
    if (currentRun === ownRun) await new Promise((next) => setTimeout(next, PROBE_AGAIN_AFTER));
  }
}

/**
 * Watches the connection until it is found good or slow, and reports a bad one again and again until
 * then. Does nothing while an earlier call still watches.
 */
export function probeConnectionQuality(report: (quality: ConnectionQuality) => void): void {
  if (!currentRun) void run(report);
}

export function stopProbing(): void {
  currentRun = undefined;
}

const REPEATED_AFTER = 50_000;

/** Picks from the reports what learners are told: changes, and now and then that it is still bad. */
export function connectionNews() {
  const toldAt = new Map<ConnectionQuality, number>();
  let last: ConnectionQuality | undefined;
  let isRecoveryDue = false;

  return (quality: ConnectionQuality): ConnectionQuality | undefined => {
    // Where nothing came through, something does now.
    const isBackAgain = quality === "unstable" && last === "no-bandwidth";
    last = isBackAgain ? "good" : quality;
    const isRecovered = isRecoveryDue && !isBad(quality);
    isRecoveryDue = isBad(quality);

    if (last === "good") return isBackAgain || isRecovered ? "good" : undefined;
    if (Date.now() - (toldAt.get(last) ?? -Infinity) <= REPEATED_AFTER) return;
    toldAt.set(last, Date.now());
    return last;
  };
}
