import { get } from "svelte/store";
import { EnumDownloadStatus, EnumRoles } from "../core/enums";
import { getLang } from "../core/language";
import type { DownloadRecord } from "../core/records";
import { userStore } from "../core/stores";
import { showToast } from "../core/toast";

const { START, IN_PROGRESS, PAUSE } = EnumDownloadStatus;

/** Whether an unfinished download stands in the way of a new one; tells the user so. */
export function isDownloading(
  downloads: DownloadRecord[] = [],
  isSilent = false,
  excludePaused = false,
): boolean {
  const unfinished: number[] = excludePaused ? [START, IN_PROGRESS] : [START, IN_PROGRESS, PAUSE];
  const isFound = downloads.some(({ status }) => unfinished.includes(status));
  if (isFound && !isSilent) {
    const isLearner = get(userStore)?.active_role === EnumRoles.LEARNER;
    showToast(
      getLang(isLearner ? "error_download_in_progress_learner" : "error_download_in_progress"),
    );
  }
  return isFound;
}
