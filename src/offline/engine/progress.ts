import { get } from "svelte/store";
import { EnumDownloadStatus, EnumRoles } from "../../core/enums";
import { host } from "../../core/host/host";
import { getLang } from "../../core/language";
import { syncDownloadStore, userStore } from "../../core/stores";
import { showToast } from "../../core/toast";
import { getPercentage } from "../../core/values/numbers";
import { downloads, updateDownload } from "./download-list";
import { engine, type Run } from "./state";

const { PAUSE, IN_PROGRESS, COMPLETED } = EnumDownloadStatus;

/** Until the last report the files may be there, and the download is not: 100 % is for its end. */
const ALMOST = 99;

/** Writes into the download's record how far the run is; `loaded` is what came of a file so far. */
export function onDownloadProgress(run: Run, loaded = 0, isFinished = false): void {
  if (run.signal.aborted) return;
  const done = run.downloadedSize + loaded;
  const total = Math.max(run.totalDownloadSize, done);
  if (run.isSync) {
    const syncDownloadData = { size: done, totalDownloadSize: total, isSyncDownloaded: isFinished };
    if (host.shell) syncDownloadStore.set({ syncDownloadData });
    return;
  }

  const record = downloads().find(({ id }) => id === run.downloadId);
  if (!record || record.status === PAUSE) return;
  const expected = total || (record.total ?? 0);
  const percentage = isFinished ? 100 : Math.min(ALMOST, getPercentage(done, expected || 1));
  const isCompleted = isFinished || record.status === COMPLETED;
  updateDownload(record.id, {
    percentage,
    status: isCompleted ? COMPLETED : IN_PROGRESS,
    progress: isFinished ? expected : done,
    total: expected,
    fileCompletionSize: run.totalCompleteSize,
  });
  if (isFinished && get(userStore).active_role === EnumRoles.LEARNER) {
    showToast(getLang("download_success_msg"), true);
  }
}

const LONGEST_HISTORY = 100;
const MEGABYTE = 1024 ** 2;

/** Tells the console how fast the files come, as a mean of the last reports. */
export function generateDownloadSpeed(size: number): void {
  const { speed } = engine;
  const time = performance.now();
  if (speed.time && speed.size) {
    speed.history.push((size - speed.size) / MEGABYTE / ((time - speed.time) / 1000));
    if (speed.history.length > LONGEST_HISTORY) speed.history.shift();
    const sum = speed.history.reduce((all, sample) => all + sample, 0);
    console.log(`Download speed: ${(sum / speed.history.length).toFixed(2)} MB/s`);
  }
  Object.assign(speed, { time, size });
}
