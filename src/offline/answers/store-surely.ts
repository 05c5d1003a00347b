import { host } from "../../core/host/host";
import { getLang } from "../../core/language";
import { rememberSession } from "../../core/server/service";
import { showToast } from "../../core/toast";
import { dbConn } from "../database/connection";

const RETRY_AFTER = 5_000;
/** People may miss a message, or forget it. */
const TRIES_A_MESSAGE = 12;

/** What waits in memory would go with the window: the browser asks before it closes that. */
const askFirst = (event: Event) => event.preventDefault();

async function keepTrying(script: string, isSameSession: () => boolean): Promise<void> {
  for (let tries = 0; ; tries++) {
    try {
      await dbConn.write(script);
      if (tries === 0) return;
      globalThis.removeEventListener?.("beforeunload", askFirst);
      // It was not the next person's.
      if (isSameSession()) showToast(getLang("work_is_stored"), true);
      return;
    } catch (error) {
      globalThis.addEventListener?.("beforeunload", askFirst);
      console.error("What was learnt could not be stored yet.", error);
      const advice = host.classroom ? "unable_to_connect" : "work_not_stored";
      if (tries % TRIES_A_MESSAGE === 0) showToast(getLang(advice));
      await new Promise((next) => setTimeout(next, RETRY_AFTER));
    }
  }
}

let last = Promise.resolve();

/**
 * Stores what somebody has learnt. On a full device it waits in memory until there is room, and the
 * learner is told. One comes after the other: what was answered in a test must not come back after
 * its result. Resolves when it is stored.
 */
export function storeSurely(script: string): Promise<void> {
  const isSameSession = rememberSession();
  return (last = last.then(() => keepTrying(script, isSameSession)));
}
