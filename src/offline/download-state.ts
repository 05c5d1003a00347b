/*
 * Decides from the download list whether a new download has to wait, and unless told to be silent
 * explains this in a toast worded for the user's role.
 */
import { get } from "svelte/store";
import { EnumRoles } from "../core/enums";
import { getLang } from "../core/language";
import type { DownloadRecord } from "../core/records";
import { userStore } from "../core/stores";
import { showToast } from "../core/toast";
import { runningDownload, unfinishedDownload } from "./download-records";

/** Whether an unfinished download stands in the way of a new one; tells the user so. */
export function isDownloading(
  downloads: DownloadRecord[] = [],
  isSilent = false,
  excludePaused = false,
): boolean {
  // With `excludePaused` a paused download blocks nothing; otherwise it counts like a running one.
  const find = excludePaused ? runningDownload : unfinishedDownload;
  const isFound = Boolean(find(downloads));
  if (isFound && !isSilent) {
    const isLearner = get(userStore).active_role === EnumRoles.LEARNER;
    showToast(
      getLang(isLearner ? "error_download_in_progress_learner" : "error_download_in_progress"),
    );
  }
  // Being silent changes only the toast, not the answer.
  return isFound;
}
