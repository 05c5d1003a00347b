import { get } from "svelte/store";
import { EnumDownloadStatus } from "../../core/enums";
import { host } from "../../core/host/host";
import { getLang } from "../../core/language";
import { path } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { hasServer, noteServer } from "../../core/server/offline";
import {
  internetStore,
  isModuleOverList,
  updateInternetStore,
  updateRouterStore,
  userStore,
} from "../../core/stores";
import { showToast } from "../../core/toast";
import { runningDownload } from "../download-records";
import { cancelDownload, checkCMSCourseIDsForDisturbedStructure } from "../engine/cancel";
import { resumeDownload } from "../engine/download";
import { downloads, pauseDownload } from "../engine/download-list";
import { downloadStructureForCampusAdmin } from "../sync/school-structure";
import { expectFirstSession, openFirstPage, updateAppMode } from "./sign-in-again";

/** What a phone does when the connection goes and when it comes back. */

const { IN_PROGRESS, PAUSE, COMPLETED, CANCEL } = EnumDownloadStatus;

const SIGN_UP_ROUTES: readonly string[] = [
  Enum_Routs.SIGNUP.link,
  Enum_Routs.SIGNUP_INFO.link,
  Enum_Routs.LOGIN.link,
  Enum_Routs.FORGOT_PASSWORD.link,
];

const findWith = (wanted: number) => downloads().find(({ status }) => status === wanted);

/** The lesson player tells it to a learner who watches, and has something to go on with. */
function showInternetChange(): void {
  const isInPlayer = get(path) === Enum_Routs.LEARNER_LESSON_PLAYER.link;
  if (isInPlayer && get(isModuleOverList) && downloads().length) {
    updateInternetStore({ isShowInternetChangePopup: true });
  }
}

/** Cuts off a download that has no file yet; any other waits for the connection. */
async function interruptDownload(): Promise<"paused" | "cancelled" | undefined> {
  const running = runningDownload(downloads());
  if (!running) return;
  if (!running.progress && host.followsConnection) {
    updateInternetStore({ isStructureIntrupted: true });
    await cancelDownload(CANCEL, running.id, false, true);
    return "cancelled";
  }
  updateRouterStore({ isShowResumePopup: false });
  pauseDownload(PAUSE, running.id);
  updateInternetStore({ internetDisruptionPause: true });
  return "paused";
}

async function goOffline(): Promise<void> {
  if (!findWith(COMPLETED)) {
    await interruptDownload().catch(console.error);
    openFirstPage(get(userStore));
    return;
  }
  updateAppMode(true).catch(console.error);
  if (findWith(PAUSE)) updateRouterStore({ isShowResumePopup: false });
  if ((await interruptDownload()) === "paused") {
    showToast(getLang("download_paused_offline_msg"), true);
  }
}

/** Goes on with what the loss of the connection has stopped, once the server knows the user again. */
async function goOnline(): Promise<void> {
  const signedIn = updateAppMode(false).catch(console.error);
  if (!downloads().length) return;
  await checkCMSCourseIDsForDisturbedStructure();
  const paused = findWith(PAUSE);
  if (!paused) return;
  await signedIn;
  await downloadStructureForCampusAdmin(get(userStore)).catch(console.error);
  if (!get(internetStore).internetDisruptionPause) return;
  await resumeDownload(IN_PROGRESS, paused.id);
  updateInternetStore({ internetDisruptionPause: false });
}

/** Signs in anew where the data comes from now, and stops and resumes the download that runs. */
export const changeLearnerAppMode = (isOnline: boolean) => (isOnline ? goOnline() : goOffline());

async function followServer(isThere: boolean): Promise<void> {
  if (!get(userStore).user_id && SIGN_UP_ROUTES.includes(get(path))) {
    // Whoever is signing up stays: what is typed, or the code that was sent, serves when the line is back.
    expectFirstSession(false);
    return;
  }
  if (!isThere) updateInternetStore({ isSyncInProgress: false });
  const changed = changeLearnerAppMode(isThere);
  showInternetChange();
  await changed;
}

const offlineEvent = () => noteServer(false);

/** Returns what ends the listening. */
export function setEventListenersForMobileApp(): () => void {
  addEventListener("offline", offlineEvent);
  const endings = [
    () => removeEventListener("offline", offlineEvent),
    hasServer.subscribe((isThere) => void followServer(isThere).catch(console.error)),
  ];
  return () => endings.forEach((end) => end());
}
