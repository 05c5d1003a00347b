import { ESERVER_ORIGIN } from "../core/host/classroom-server";
import { setUsesDeviceData } from "../core/server/gateway-state";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";

/** Whether the classroom server objects to this computer's clock; one that cannot say does not. */
async function isClockWrong(): Promise<boolean> {
  try {
    const reply = await fetch(`${ESERVER_ORIGIN}api/time/check`, {
      method: "POST",
      headers: { "Content-Type": "application/json", "Cache-Control": "no-store" },
      body: JSON.stringify({ utc_datetime: new Date().toISOString() }),
    });
    const { data } = await reply.json();
    return !data.is_valid;
  } catch {
    return false;
  }
}

/**
 * Takes a learner of a classroom server to the first page. Resolves with true when a wrong clock
 * keeps the learner out: work would be stored under a wrong date.
 */
export async function handleElectronClient(): Promise<boolean> {
  if (await isClockWrong()) return true;
  setUsesDeviceData(true);
  navigate(Enum_Routs.LEARNER_DASHBOARD.link);
  return false;
}
