import { get } from "svelte/store";
import { EnumDownloadStatus } from "../../core/enums";
import type { DownloadCourseSpec, DownloadRecord, Id } from "../../core/records";
import { commonStore, downloadsStore, routerStore } from "../../core/stores";
import { getCurrentDateAndTime } from "../../core/values/time";
import { isInProgress, runningDownload } from "../download-records";
import { engine, stopRun } from "./state";

/** Every change that the engine makes to the list of downloads. */

const { START, COMPLETED } = EnumDownloadStatus;

export const downloads = (): DownloadRecord[] => get(downloadsStore);

/** The record with that id; one that the list lacks stands for the current download. */
export function findDownload(id: Id = engine.run.downloadId): DownloadRecord | undefined {
  const current = engine.run.downloadId;
  const records = downloads();
  return records.find((record) => record.id === id) ?? records.find(({ id }) => id === current);
}

export function updateDownload(id: Id, fields: Partial<DownloadRecord>): void {
  const changed = findDownload(id);
  if (!changed) return;
  downloadsStore.update((records) =>
    records.map((record) => (record === changed ? { ...record, ...fields } : record)),
  );
}

export const updateDownloadStatus = (status: number, id: Id) => updateDownload(id, { status });

/** Stops the engine; what was fetched stays, and a resumed download goes on from there. */
export function pauseDownload(status: number, id: Id): void {
  stopRun();
  updateDownloadStatus(status, id);
}

/** Takes from the courses what a finished download holds already. */
export function removeMatchingContentTypes(
  courses: DownloadCourseSpec[],
  records: DownloadRecord[],
): DownloadCourseSpec[] {
  const held = records
    .filter(({ status }) => status === COMPLETED)
    .flatMap((record) => record.courses);
  return courses.map((course) => {
    const types = held
      .filter(({ course_id }) => course_id === course.course_id)
      .flatMap(({ content_types }) => content_types);
    const content_types = course.content_types.filter((type) => !types.includes(type));
    return { ...course, content_types };
  });
}

/** Adds a new download to the list, or joins the one that runs; gives its id. */
export function startDownLoadEvent(courses: DownloadCourseSpec[]): Id {
  const { class_id, activeClassIndex } = get(routerStore);
  const date = getCurrentDateAndTime();
  const record: DownloadRecord = {
    id: Math.floor(Math.random() * Date.now()),
    courses: removeMatchingContentTypes(courses, downloads()),
    status: START,
    date,
    progress: 0,
    total: 0,
    class_id,
    classIndex: activeClassIndex,
  };
  commonStore.update((state) => ({ ...state, coursesToDownload: record }));

  const running = runningDownload(downloads());
  if (running) updateDownload(running.id, { date });
  else downloadsStore.set([...downloads(), record]);
  return (running ?? record).id;
}

export const isRunning = (id: Id) => isInProgress(downloads().filter((record) => record.id === id));
