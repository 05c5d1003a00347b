/*
 * Follows the download list and turns its changes into messages to the desktop shell, each
 * carrying the whole list as JSON. Without a shell nothing is sent.
 */
import { EnumDownloadStatus } from "../core/enums";
import { host } from "../core/host/host";
import { downloadsStore } from "../core/stores";
import { runningDownload } from "./download-records";

const { COMPLETED, CANCEL, PAUSE } = EnumDownloadStatus;
/**
 * A paused download counts as resting, so it leads to the completion message too.
 */
const FINISHED: readonly number[] = [COMPLETED, CANCEL, PAUSE];

/** Tells the desktop shell when downloads run and when they rest; returns what ends it. */
export function relayDownloads(): () => void {
  // Kept between changes of the store: while it is set, a running download sends no further
  // progress message.
  let isProgressReported = false;
  return downloadsStore.subscribe((records) => {
    const data = JSON.stringify(records);
    if (runningDownload(records) && !isProgressReported) {
      host.shell?.send({ name: "offline-download-progress", data });
      isProgressReported = true;
    }
    if (records.some(({ status }) => FINISHED.includes(status))) {
      host.shell?.send({ name: "offline-download-complete", data });
      isProgressReported = false;
    }
  });
}
