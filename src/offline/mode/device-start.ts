import { get } from "svelte/store";
import { above } from "../../core/above";
import { host } from "../../core/host/host";
import { isConnected } from "../../core/server/offline";
import { reloadPage, returnToSignIn } from "../../core/session/session";
import { userStore } from "../../core/stores";
import { dbConn } from "../database/connection";
import {
  getDownloadsFromDB,
  getLocalStoreData,
  keepDownloads,
  setLocalStoreData,
} from "../kept-downloads";
import {
  findServer,
  offlineEvent,
  onlineEvent,
  setEventListenersForMobileApp,
} from "./connection-events";
import { expectFirstSession } from "./sign-in-again";

/** A dead line may say nothing for minutes, in which the lessons that are here stay out of sight. */
async function doubtConnection(): Promise<void> {
  const isThere = await findServer();
  // Visitors have no lessons here, and may be signing in.
  if (!isThere && get(userStore).user_id) reloadPage();
}

const SIGNED_IN = "signed_in";

/**
 * A web view writes its own storage down late: after a run that was cut off, it may name whoever had
 * this phone before, and signed out. The database knows better.
 */
async function refuseFormerUser(): Promise<void> {
  const { user_id } = get(userStore);
  const last = await getLocalStoreData(SIGNED_IN);
  if (user_id && last && last !== String(user_id)) returnToSignIn();
}

function rememberUser(): () => void {
  let known: unknown;
  return userStore.subscribe(({ user_id = 0 }) => {
    if (user_id === known) return;
    known = user_id;
    setLocalStoreData(SIGNED_IN, String(user_id)).catch(console.error);
  });
}

/** Brings up what a machine with data of its own needs, once it is ready; returns what ends it. */
export async function initializeApp(): Promise<() => void> {
  await dbConn.open();
  if (host.followsConnection) await refuseFormerUser().catch(console.error);
  // The connection's return may resume a download; the browser's own storage may lack the last
  // seconds of a run that was cut off.
  if (get(userStore).user_id) await getDownloadsFromDB().catch(console.error);
  const endings = [keepDownloads()];
  if (host.followsConnection) {
    endings.push(rememberUser());
    expectFirstSession(true);
    if (isConnected()) {
      onlineEvent();
      doubtConnection().catch(console.error);
    } else offlineEvent();
    endings.push(setEventListenersForMobileApp());
  } else if (get(userStore).user_id) {
    above.findServer?.().then((isThere) => isThere || reloadPage(), console.error);
  }
  return () => endings.forEach((end) => end());
}
