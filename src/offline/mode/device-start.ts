import { get } from "svelte/store";
import { host } from "../../core/host/host";
import { checkInternetStatus } from "../../core/server/connectivity";
import { userStore } from "../../core/stores";
import { dbConn } from "../database/connection";
import { stopRun } from "../engine/state";
import { getDownloadsFromDB, keepDownloads } from "../kept-downloads";
import { offlineEvent, onlineEvent, setEventListenersForMobileApp } from "./connection-events";
import { expectFirstSession } from "./sign-in-again";

/** Brings up what a machine with data of its own needs, once it is ready; returns what ends it. */
export async function initializeApp(): Promise<() => void> {
  await dbConn.open();
  // First what the database knows: the browser's storage may lack the last seconds of a run that
  // was cut off.
  if (get(userStore)?.user_id) await getDownloadsFromDB().catch(console.error);
  const endings = [
    keepDownloads(),
    // A download works for the one who is signed in, and waits for the next time.
    userStore.subscribe((user) => {
      if (!user?.user_id) stopRun();
    }),
  ];
  if (host.followsConnection) {
    expectFirstSession(true);
    if (checkInternetStatus()) onlineEvent();
    else offlineEvent();
    endings.push(setEventListenersForMobileApp());
  }
  return () => endings.forEach((end) => end());
}
