import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { logoutUser } from "../core/session/session";
import { downloadsStore, offlineStore } from "../core/stores";
import { dbConn } from "../offline/database/connection";
import { hasServerSession } from "../offline/frame/relogin";
import { countUnsent, syncUp } from "../offline/sync/results";

/**
 * Sends what a class has learnt here, and says how many results the school lacks after that; nothing
 * when the device cannot tell.
 */
export async function sendBeforeDeletion(): Promise<number | undefined> {
  try {
    if (!(await countUnsent())) return 0;
    if (await hasServerSession()) await syncUp().catch(console.error);
    return await countUnsent();
  } catch (error) {
    console.error("The results on this device could not be counted.", error);
  }
}

/** Empties the device, which is then for whoever signs in next. */
export async function deleteAll(): Promise<void> {
  await dbConn.deleteAllData();
  downloadsStore.set([]);
  offlineStore.update((offline) => ({ ...offline, online_last_sync_structure_date: "" }));
  logoutUser();
  navigate(Enum_Routs.LOGIN.link);
}
