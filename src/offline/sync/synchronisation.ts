import { get } from "svelte/store";
import { EnumRoles } from "../../core/enums";
import { host } from "../../core/host/host";
import { getLang, type TextKey } from "../../core/language";
import { callWebAPI } from "../../core/server/api";
import { findServer, isConnected } from "../../core/server/offline";
import { rememberSession } from "../../core/server/service";
import { reloadPage } from "../../core/session/session";
import { isServerApp } from "../../core/settings";
import {
  downloadsStore,
  syncDownloadStore,
  updateOfflineStore,
  userStore,
} from "../../core/stores";
import { showToast } from "../../core/toast";
import { isSameId } from "../../core/values/same-id";
import { getCurrentDateAndTime, getUTCSyncDate } from "../../core/values/time";
import { dbConn, isForWantOfRoom } from "../database/connection";
import { broughtOf } from "../download-records";
import { refreshContent, tellFullStorage } from "../engine/download";
import { missingRoom } from "../engine/files";
import type { AskedCourse } from "../engine/structure";
import { downloadsOfOthers } from "../kept-downloads";
import { closeSyncLoader, refreshPerformancePage, startSyncLoader } from "./page-state";
import {
  dropReckonedFigures,
  isProcessingDue,
  isResultWaiting,
  processSync,
  syncUp,
} from "./results";
import { downloadStructureForCampusAdmin } from "./school-structure";

declare module "../../core/server/api" {
  interface Operations {
    /** Tells the school when this device was last synchronised; UTC. */
    syncdate_set: { sends: { last_sync_date: string }; gives: unknown };
  }
}

/** Lets the message be read before the page is made anew. */
const RELOAD_DELAY = 500;

type DownloadedCourse = AskedCourse & { grade: string; subject: string; title: string };

/** The courses of which content was downloaded, each with what was asked for. */
export const getDownloadedCourses = () =>
  dbConn.query<DownloadedCourse>(
    "SELECT * FROM courses JOIN content_download USING (cms_course_id);",
  );

/**
 * All that is here of the downloaded courses, whoever fetched it: a course's row knows the choice of the
 * last download alone, and one date for everybody. An empty choice is everything.
 */
async function contentToRefresh(isLearner: boolean): Promise<AskedCourse[]> {
  const courses = await getDownloadedCourses();
  const downloads = [...get(downloadsStore), ...(await downloadsOfOthers())];
  const all = (course: AskedCourse, choice: "content_ids" | "content_types") => {
    if (!course[choice]) return "";
    const brought = broughtOf(course.cms_course_id, downloads, choice);
    return [...new Set([...course[choice].split(","), ...brought])].join();
  };
  return courses.map((course) => ({
    ...course,
    content_types: all(course, "content_types"),
    // Learners chose single lessons; everybody else has whole courses.
    content_ids: isLearner ? all(course, "content_ids") : "",
  }));
}

async function synchronise(): Promise<void> {
  const user = get(userStore);
  if (!user.user_id) return;
  // On a slow line the phone may change hands meanwhile: the server answers for whoever has it then.
  const hasChangedHands = () => !isSameId(get(userStore).user_id, user.user_id);
  const isPhone = host.followsConnection;
  if (isPhone) startSyncLoader();
  try {
    const isSent = await syncUp();
    const isDue = isPhone && (isSent || (await isProcessingDue(user)));
    if (hasChangedHands()) return await synchronise();
    if (isDue) await processSync(user);
    if (hasChangedHands()) return await synchronise();

    if (await downloadStructureForCampusAdmin(user)) {
      if (isPhone) await dropReckonedFigures(user);
      if (host.shell || isServerApp) {
        await callWebAPI("syncdate_set", {
          last_sync_date: getUTCSyncDate(),
          isForcedOnline: true,
        });
      }
      updateOfflineStore({ online_last_sync_structure_date: getCurrentDateAndTime() });
    }

    await refreshContent(await contentToRefresh(user.active_role === EnumRoles.LEARNER));
    if (isPhone) refreshPerformancePage();
  } finally {
    syncDownloadStore.set({ syncDownloadData: null });
    if (isPhone) closeSyncLoader();
  }
}

/** A phone without a connection says so by itself. */
function tellFailure(text: TextKey): void {
  if (!host.followsConnection || isConnected()) showToast(getLang(text));
}

let running: Promise<void> | undefined;

/**
 * Sends what was done on this device, then fetches what has changed at the school. Rejects when a
 * part of it failed; the next synchronisation makes up for that. Whoever asks while one runs waits
 * for it.
 */
export async function syncContentService(showsToast = false, reloads = false): Promise<void> {
  if (host.classroom) return;
  // Whoever has signed out meanwhile hears nothing of it any more, nor does the next person.
  const isSameSession = rememberSession();
  if (!(await findServer())) {
    if (isSameSession()) tellFailure("unable_to_connect");
    return;
  }
  running ??= synchronise().finally(() => (running = undefined));
  await running.catch(async (failure) => {
    const isTold = showsToast && isSameSession();
    if (isTold && isForWantOfRoom(failure)) tellFullStorage(await missingRoom(failure));
    else if (isTold) tellFailure("sync_failed");
    throw failure;
  });
  if (!isSameSession()) return;
  if (showsToast) showToast(getLang("sync_success"), true);
  if (reloads) setTimeout(reloadPage, RELOAD_DELAY);
}

/**
 * Synchronises where the school lacks results: they wait for no download, and for nobody to have one.
 */
export async function sendWaitingResults(showsToast = false): Promise<void> {
  // One that runs may have begun before the last result was there.
  await running?.catch(() => {});
  if (await isResultWaiting(get(userStore))) await syncContentService(showsToast);
}
