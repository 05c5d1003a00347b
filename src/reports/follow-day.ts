import { refreshSettled } from "../core/session/token-refresh";
import { Signal } from "../core/signal.svelte";
import { currentUTCDate } from "../core/values/time";

/** Periods end with the day in UTC. */
const day = new Signal(currentUTCDate());

async function look() {
  if (!document.hasFocus()) return;
  // The token may have run out overnight, too; it is renewed at the same moment.
  await refreshSettled();
  day.value = currentUTCDate();
}
for (const event of ["focus", "visibilitychange"]) globalThis.addEventListener?.(event, look);

/**
 * The day on which somebody last came to the window. A report may be left open over the weekend:
 * what calls this is worked out anew when they are back.
 */
export const followDay = (): string => day.value;
