import { get } from "svelte/store";
import { EnumDownloadStatus } from "../../core/enums";
import { downloadsStore, userStore } from "../../core/stores";
import { deviceData } from "../device-data";
import { resumeDownload } from "../download-control";

const { PAUSE, IN_PROGRESS } = EnumDownloadStatus;

/** Goes on with the learner's paused download, if there is one, on a structure brought up to date. */
export function resumePausedDownload(): void {
  const paused = get(downloadsStore).find(({ status }) => status === PAUSE);
  if (!paused) return;
  deviceData.downloadStructureForCampusAdmin(get(userStore)).catch(console.error);
  void resumeDownload(IN_PROGRESS, paused.id);
}
