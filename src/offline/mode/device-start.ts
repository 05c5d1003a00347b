import { get } from "svelte/store";
import { EnumRoles } from "../../core/enums";
import { host } from "../../core/host/host";
import type { UserSession } from "../../core/records";
import { navigate, path } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { isServerThere } from "../../core/server/offline";
import { roleHome } from "../../core/session/role-home";
import { returnToSignIn } from "../../core/session/session";
import { userStore } from "../../core/stores";
import { dbConn } from "../database/connection";
import {
  getDownloadsFromDB,
  getLocalStoreData,
  keepDownloads,
  setLocalStoreData,
} from "../kept-downloads";
import { setEventListenersForMobileApp } from "./connection-events";
import { expectFirstSession } from "./sign-in-again";

const SIGNED_IN = "signed_in";

/**
 * A web view writes its own storage down late: after a run that was cut off, it may name whoever was
 * here before, and signed out. The database knows better, but not who has signed in since.
 */
async function refuseFormerUser({ user_id }: UserSession): Promise<void> {
  const last = await getLocalStoreData(SIGNED_IN);
  const isStillHere = user_id && get(userStore).user_id === user_id;
  if (isStillHere && last && last !== String(user_id)) returnToSignIn();
}

function rememberUser(): () => void {
  let known: unknown;
  return userStore.subscribe(({ user_id = 0 }) => {
    if (user_id === known) return;
    known = user_id;
    setLocalStoreData(SIGNED_IN, String(user_id)).catch(console.error);
  });
}

/** A teacher's home has the school's figures alone: without it the day begins with the classes. */
async function leaveEmptyHome(): Promise<void> {
  const isAtHome = () => get(path) === Enum_Routs.TEACHER_DASHBOARD.link;
  if (!isAtHome() || (await isServerThere())) return;
  if (isAtHome()) navigate(roleHome(EnumRoles.TEACHER), { replace: true });
}

/**
 * Brings up what a machine with data of its own needs, once it is ready; returns what ends it. `former`
 * was here when the program started.
 */
export async function initializeApp(former = get(userStore)): Promise<() => void> {
  await dbConn.open();
  await refuseFormerUser(former).catch(console.error);
  // The connection's return may resume a download; the browser's own storage may lack the last
  // seconds of a run that was cut off.
  if (get(userStore).user_id) await getDownloadsFromDB().catch(console.error);
  const endings = [keepDownloads(), rememberUser()];
  if (host.followsConnection) {
    expectFirstSession(true);
    endings.push(setEventListenersForMobileApp());
  }
  void leaveEmptyHome();
  return () => endings.forEach((end) => end());
}
