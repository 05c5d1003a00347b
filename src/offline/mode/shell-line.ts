import { checkInternet, onceAnsweredAgain } from "../../core/server/connectivity";
import { setOfflineMode } from "../../core/server/offline";

let isWaiting = false;

/**
 * Whether the server answers. A desktop shell tells when its connection goes and comes back, but not
 * that there was none from the start, nor that a school's line leads nowhere. Where no server answers,
 * what the shell keeps does until one is back.
 */
export async function findServer(): Promise<boolean> {
  const isThere = await checkInternet();
  setOfflineMode(!isThere);
  if (!isThere && !isWaiting) {
    isWaiting = true;
    onceAnsweredAgain(() => {
      isWaiting = false;
      setOfflineMode(false);
    });
  }
  return isThere;
}
