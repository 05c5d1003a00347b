import type { Id } from "../../core/records";

/** One go at the content of some courses: first its structure, then the files. */
export type Run = {
  /** A synchronisation belongs to no record of the list of downloads. */
  readonly isSync: boolean;
  /** The record for which it works; 0 for a synchronisation. */
  downloadId: Id;
  /** Says at once to every transfer, and to the steps at their next look, that it is over. */
  readonly signal: AbortSignal;

  // Bytes, with those that the runs before a pause have fetched
  totalDownloadSize: number;
  downloadedSize: number;
  /** Of the files that came whole. */
  totalCompleteSize: number;
};

let stop = new AbortController();

function newRun(downloadId: Id, isSync: boolean, completeSize: number): Run {
  return {
    isSync,
    downloadId,
    signal: stop.signal,
    totalDownloadSize: completeSize,
    downloadedSize: completeSize,
    totalCompleteSize: completeSize,
  };
}

/**
 * All that the download engine remembers. Only one run works at a time: the newest. What the device
 * must know after the program has ended stands in its database and in the list of downloads.
 */
export const engine = {
  run: newRun(0, false, 0),
  /** The newest run works for a user. */
  isContentDownloadStarted: false,
  /** Starts a download again that tells of no progress. */
  restartTimer: undefined as ReturnType<typeof setTimeout> | undefined,
  /** The last report of progress, and the speeds between the reports, in MB/s. */
  speed: { time: 0, size: 0, history: [] as number[] },
};

/** Ends the newest run. */
export function stopRun(): void {
  stop.abort();
  clearTimeout(engine.restartTimer);
  engine.isContentDownloadStarted = false;
  engine.speed.time = 0;
}

export function startRun({ downloadId = 0 as Id, isSync = false, completeSize = 0 }): Run {
  stopRun();
  stop = new AbortController();
  engine.isContentDownloadStarted = !isSync;
  engine.run = newRun(downloadId, isSync, completeSize);
  return engine.run;
}

/** A run has come to its end; one that took its place meanwhile goes on. */
export function endRun(run: Run): void {
  if (run === engine.run) engine.isContentDownloadStarted = false;
}
