import { get } from "svelte/store";
import { host } from "../../core/host/host";
import { isConnected } from "../../core/server/offline";
import { userStore } from "../../core/stores";
import { dbConn } from "../database/connection";
import { getDownloadsFromDB, keepDownloads } from "../kept-downloads";
import { offlineEvent, onlineEvent, setEventListenersForMobileApp } from "./connection-events";
import { expectFirstSession } from "./sign-in-again";

/** Brings up what a machine with data of its own needs, once it is ready; returns what ends it. */
export async function initializeApp(): Promise<() => void> {
  await dbConn.open();
  // The connection's return may resume a download; the browser's own storage may lack the last
  // seconds of a run that was cut off.
  if (get(userStore).user_id) await getDownloadsFromDB().catch(console.error);
  const endings = [keepDownloads()];
  if (host.followsConnection) {
    expectFirstSession(true);
    if (isConnected()) onlineEvent();
    else offlineEvent();
    endings.push(setEventListenersForMobileApp());
  }
  return () => endings.forEach((end) => end());
}
