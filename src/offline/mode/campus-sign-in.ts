import { get } from "svelte/store";
import { getLang } from "../../core/language";
import type { UserSession } from "../../core/records";
import { navigate } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { isAnsweredHere } from "../../core/server/offline";
import { offlineStore, updateOfflineStore, updateRouterStore } from "../../core/stores";
import { showToast } from "../../core/toast";
import { isSameId } from "../../core/values/same-id";
import { getCurrentDateAndTime } from "../../core/values/time";
import { checkTime } from "../clock";
import {
  checkIfUsersExistInDB,
  getCurrentInstitution,
  getLastSyncDateFromDB,
} from "../stored-users";
import { downloadStructureForCampusAdmin } from "../sync/school-structure";

/**
 * Takes a campus administrator to the classes of a device that works without a connection. Resolves
 * with true when a wrong clock keeps the user out.
 */
export async function handleCampusAdmin(user: UserSession): Promise<boolean> {
  // Without a connection nobody can say, and nothing of the school is changed.
  const clock = get(isAnsweredHere) ? "right" : await checkTime();
  if (clock === "right") await handleSync(user);
  return clock === "wrong";
}

/** A device serves one institution; the first to sign in waits until the campus is on it. */
export async function handleSync(user: UserSession): Promise<void> {
  const institution = await getCurrentInstitution();
  if (institution && !isSameId(institution, user.institution_id)) {
    showToast(getLang("campus_not_available"));
    return;
  }
  document.body.classList.add("loaded");
  // A power cut may have taken the browser's own date, but not that of the database.
  const last = get(offlineStore).online_last_sync_structure_date || (await getLastSyncDateFromDB());
  if (!last || !(await checkIfUsersExistInDB())) {
    updateRouterStore({ showBlockingLoader: true });
    try {
      await downloadStructureForCampusAdmin(user);
      updateOfflineStore({ online_last_sync_structure_date: getCurrentDateAndTime() });
    } catch (error) {
      console.error("The campus could not be fetched.", error);
      showToast(getLang("system_error"));
      return;
    } finally {
      updateRouterStore({ showBlockingLoader: false });
    }
  }
  navigate(Enum_Routs.CAMPUS_ADMIN_CLASSES.link);
}
