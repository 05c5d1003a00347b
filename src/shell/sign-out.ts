import { get, writable } from "svelte/store";
import { isInProgress, runningDownload } from "../offline/download-records";
import { EnumDownloadStatus, EnumRoles } from "../core/enums";
import { usesDeviceData } from "../core/server/offline";
import { logoutGoogleAccountforMobile } from "../core/host/google-account";
import { applyLanguage, languageByTitle, temporaryLanguageStore } from "../core/language";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { logoutUser, writeBack } from "../core/session/session";
import {
  clickerAttendance,
  downloadsStore,
  internetStore,
  offlineStore,
  postStore,
  userStore,
} from "../core/stores";
import { toast } from "../core/toast";
import { pauseDownload } from "../offline/download-control";

/** Set while the user is asked what is to become of a running download. */
export const isDownloadInTheWay = writable(false);

const DOWNLOADING_ROLES: readonly unknown[] = [EnumRoles.CAMPUS_ADMIN, EnumRoles.LEARNER];

/** Signs out, unless that would cut off a download. */
export function signOut({ forgetsClickers = false } = {}): void {
  const wouldCutOff =
    get(usesDeviceData) &&
    DOWNLOADING_ROLES.includes(get(userStore).active_role) &&
    isInProgress(get(downloadsStore));
  if (wouldCutOff) {
    isDownloadInTheWay.set(true);
    return;
  }

  // Nobody waits for its texts to be signed out: on a bad line they may never come.
  const chosen = languageByTitle(get(temporaryLanguageStore).currentSystemLanguage);
  if (chosen) applyLanguage(chosen);
  void logoutGoogleAccountforMobile();
  toast().dismissAll();
  logoutUser();
  writeBack(postStore);
  writeBack(internetStore);
  writeBack(offlineStore);
  if (forgetsClickers) clickerAttendance.set([]);
  navigate(Enum_Routs.LOGIN.link);
}

/** The user's answer was to leave: the download waits for the next session. */
export function signOutFromDownload(): void {
  const running = runningDownload(get(downloadsStore));
  if (running) pauseDownload(EnumDownloadStatus.PAUSE, running.id);
  isDownloadInTheWay.set(false);
  toast().dismissAll();
  logoutUser();
  writeBack(postStore);
  writeBack(offlineStore);
  navigate(Enum_Routs.LOGIN.link);
}
