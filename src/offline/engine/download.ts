import { EnumDownloadStatus } from "../../core/enums";
import { host } from "../../core/host/host";
import { getLang } from "../../core/language";
import type { DownloadCourseSpec, Id } from "../../core/records";
import { onceAnsweredAgain } from "../../core/server/connectivity";
import { findServer } from "../../core/server/offline";
import { RequestFailure } from "../../core/server/transport";
import { showToast } from "../../core/toast";
import { checkIfNull, formatBytes } from "../../core/values/numbers";
import type { DownloadComplete, DownloadProgress } from "../database/connection";
import { isDownloading } from "../download-state";
import { keepList } from "../kept-downloads";
import { fetchMark } from "../marks";
import { cancelDownload } from "./cancel";
import {
  downloads,
  findDownload,
  isRunning,
  pauseDownload,
  startDownLoadEvent,
  updateDownloadStatus,
} from "./download-list";
import { downloadContent, FullStorage, missingRoom, type OnStart } from "./files";
import { generateDownloadSpeed, onDownloadProgress } from "./progress";
import { endRun, engine, type Run, startRun } from "./state";
import {
  askedCourses,
  type AskedCourse,
  fetchCourse,
  isServerAtFault,
  rememberCourses,
} from "./structure";

const { CANCEL, PAUSE, IN_PROGRESS } = EnumDownloadStatus;

/** A download that tells nothing for so long is started again. */
const STUCK_AFTER = 40_000;

/** Waits anew for the next report of the current download. */
export function handleDownloadRestartOnStuck(): void {
  clearTimeout(engine.restartTimer);
  const { downloadId } = engine.run;
  if (!isRunning(downloadId)) return;
  engine.restartTimer = setTimeout(async () => {
    if (!isRunning(downloadId)) return;
    console.warn("Download Restarted due to being stuck");
    pauseDownload(PAUSE, downloadId);
    const resume = () => resumeDownload(IN_PROGRESS, downloadId);
    await resume();
    // Nobody may be there to go on with it when a school's line is back.
    if (findDownload(downloadId)?.status === PAUSE) onceAnsweredAgain(() => void resume());
  }, STUCK_AFTER);
}

function hearProgress({ detail }: CustomEvent<DownloadProgress>): void {
  const { run } = engine;
  if (!run.signal.aborted) {
    if (detail.loaded === detail.total) run.totalCompleteSize += detail.total;
    onDownloadProgress(run, detail.loaded);
    generateDownloadSpeed(run.downloadedSize + detail.loaded);
  }
  handleDownloadRestartOnStuck();
}

/** Only the packages of players count by their own size: a row's files count with the row. */
function hearComplete({ detail }: CustomEvent<DownloadComplete>): void {
  if (!detail.url.includes("wplayer.zip")) return;
  engine.run.downloadedSize += detail.fileSize;
  onDownloadProgress(engine.run);
  clearTimeout(engine.restartTimer);
}

/** Hears the transfers; a second call changes nothing. */
function installEventListeners(): void {
  document.addEventListener("lp-file-download-progress", hearProgress as EventListener);
  document.addEventListener("lp-file-download-complete", hearComplete as EventListener);
}

/** Fetches the structure of courses, then every missing file; a pause ends it in between. */
async function work(run: Run, courses: AskedCourse[], onStart?: OnStart): Promise<void> {
  installEventListeners();
  const mark = fetchMark();
  for (const course of courses) {
    await fetchCourse(run, course, mark);
    if (run.signal.aborted) return;
  }
  await downloadContent(run, onStart);
}

/** How many bytes are missing, where that is why a download has failed. */
async function lackOfRoom(failure: unknown): Promise<number | undefined> {
  if (failure instanceof FullStorage) return failure.missingBytes;
  // What the server or the line is to blame for.
  if (failure instanceof RequestFailure) return;
  return missingRoom(failure).catch(() => undefined);
}

export const tellFullStorage = (missingBytes = 0) =>
  showToast(getLang("storage_is_full") + formatBytes(missingBytes));

/** Tries again later, unless only the user can help. */
async function handleFailure(run: Run, failure: unknown): Promise<void> {
  console.error("The download could not go on.", failure);
  const missing = await lackOfRoom(failure);
  if (run.signal.aborted) return;
  if (missing !== undefined) {
    if (run.downloadId) pauseDownload(PAUSE, run.downloadId);
    tellFullStorage(missing);
  } else if (run.downloadId) {
    handleDownloadRestartOnStuck();
  } else {
    showToast(getLang("system_error"));
  }
}

const byGrade = (first: DownloadCourseSpec, second: DownloadCourseSpec) =>
  Number.parseInt(first.grade ?? "") - Number.parseInt(second.grade ?? "") || 0;

/**
 * Downloads courses for the user. Resolves when the download has ended, paused or failed, which the
 * user has been told by then; with false when there was nothing to do or another one runs.
 */
export async function downloadContentStructure(
  { courses }: { courses: DownloadCourseSpec[] },
  onStart?: OnStart,
): Promise<boolean> {
  if (engine.isContentDownloadStarted || !courses.length) return false;
  const run = startRun({});
  try {
    const sorted = courses.toSorted(byGrade);
    // Before the record: what it stands for must be known when the program ends right after it.
    await rememberCourses(sorted);
    run.downloadId = startDownLoadEvent(sorted);
    // Without room for it nobody would know of the download later.
    await keepList();
    const asked = await askedCourses(sorted);
    // On a phone a download also mends what is there: it takes the whole course.
    const isWhole = host.followsConnection;
    await work(run, isWhole ? asked.map((course) => ({ ...course, date: "" })) : asked, onStart);
  } catch (failure) {
    if (isServerAtFault(failure) && !run.signal.aborted) {
      showToast(getLang("api_error_while_downloading"));
      await cancelDownload(CANCEL, run.downloadId).catch(console.error);
      onStart?.(false, false);
    } else {
      await handleFailure(run, failure);
    }
  } finally {
    endRun(run);
  }
  return true;
}

/** Goes on with a paused download; nobody waits for its end. */
export async function resumeDownload(status: number, id: Id, onStart?: OnStart): Promise<void> {
  if (!(await findServer())) {
    showToast(getLang("unable_to_connect"));
    return;
  }
  // It may have been cancelled, or resumed by somebody else, meanwhile.
  const record = findDownload(id);
  if (record?.status !== PAUSE) return;
  const run = startRun({ downloadId: record.id, completeSize: record.fileCompletionSize });
  updateDownloadStatus(status, record.id);
  askedCourses(record.courses)
    // The pause, or the end of the program, may have come before all of the structure.
    .then((courses) => courses.filter(({ date }) => !checkIfNull(date, "")))
    .then((courses) => work(run, courses, onStart))
    .catch((failure) => handleFailure(run, failure))
    .finally(() => endRun(run));
}

/** Fetches what has changed in downloaded courses; a user's own download goes before it. */
export async function refreshContent(courses: AskedCourse[]): Promise<void> {
  const isWaiting = host.followsConnection && isDownloading(downloads(), true);
  if (engine.isContentDownloadStarted || isWaiting || !courses.length) return;
  const run = startRun({ isSync: true });
  await work(run, courses).finally(() => endRun(run));
}
