import { get } from "svelte/store";
import { EnumDownloadStatus, EnumRoles } from "../core/enums";
import type { DownloadRecord, Id } from "../core/records";
import { internetStore, updateOfflineStore, userStore } from "../core/stores";
import { isSameId } from "../core/values/same-id";

/** What pages ask of the list of downloads and of the courses that can be downloaded. */

const { CANCEL, START, IN_PROGRESS, PAUSE, COMPLETED } = EnumDownloadStatus;
const RUNNING: number[] = [START, IN_PROGRESS];

export const runningDownload = (downloads: DownloadRecord[] | null) =>
  downloads?.find(({ status }) => RUNNING.includes(status));

export const isInProgress = (downloads: DownloadRecord[] = []) =>
  Boolean(runningDownload(downloads));

/** The one that runs or waits. */
export const unfinishedDownload = (downloads: DownloadRecord[] | null) =>
  downloads?.find(({ status }) => status === PAUSE || RUNNING.includes(status));

export const isSyncInProgressinApp = () => get(internetStore).isSyncInProgress;

/** The first finished download; false for an empty list. */
export function isCompleteContentDownloaded(
  downloads: DownloadRecord[],
): DownloadRecord | undefined | false {
  return downloads.length > 0 && downloads.find(({ status }) => status === COMPLETED);
}

/** What finished downloads have brought of a course: which contents, or which kinds of them. */
export function broughtOf(
  cms_course_id: Id,
  downloads: DownloadRecord[],
  choice: "content_ids" | "content_types" = "content_ids",
): string[] {
  const brought = downloads
    .filter(({ status }) => status === COMPLETED)
    .flatMap((record) => record.courses)
    .filter(({ course_id }) => isSameId(course_id, cms_course_id))
    .flatMap((course) => course[choice].map(String));
  return [...new Set(brought)];
}

type Subject = { cms_course_id: Id | Id[] };

/** Whether every course of the cards has been asked for, finished or not. */
export function checkAllContentDownloaded(
  cards: { subjects: Subject[] }[],
  downloads: DownloadRecord[],
): boolean {
  const courses = downloads
    .filter(({ status }) => status !== CANCEL)
    .flatMap((record) => record.courses.map(({ course_id }) => String(course_id)));
  const wanted = cards.flatMap(({ subjects }) => subjects.flatMap((entry) => entry.cms_course_id));
  return wanted.every((id) => courses.includes(String(id)));
}

/** Learners choose single lessons, campus administrators whole courses. */
export const isOfLearner = ({ courses }: DownloadRecord) =>
  courses.some(({ content_ids }) => content_ids.length > 0);

/** Under which key the device's database keeps the list: learners have one each. */
export function getKeyForDownloads(): Id {
  const { active_role, user_id } = get(userStore);
  const role = active_role?.toLowerCase();
  if (role === EnumRoles.LEARNER) return user_id ?? "";
  return role === EnumRoles.CAMPUS_ADMIN ? "downloads" : "";
}

type Topic = { lessons: { lesson_guid: string; isSelected?: boolean }[] };

export function getTopMostLessonGuid(topics: Topic[] = []): string | false {
  const lessons = topics.flatMap((topic) => topic.lessons);
  return lessons.find((lesson) => lesson.isSelected)?.lesson_guid ?? false;
}

/** Tells the lesson player which module was completed offline. */
export function updateModuleStatus(contentId: Id = 0): void {
  updateOfflineStore({ offlineModuleStatusUpdateContentId: contentId });
}

/** One entry for each course of a subject that has several. */
export function formateSubjectByCourseId<Entry extends Subject>(
  subjects: Entry[],
): (Omit<Entry, "cms_course_id"> & { cms_course_id: Id })[] {
  return subjects.flatMap((entry) =>
    [entry.cms_course_id].flat().map((cms_course_id) => ({ ...entry, cms_course_id })),
  );
}

/** One entry for each subject name, with all its courses. */
export function mergedSubjectByCourseId<
  Entry extends Subject & { name: string; checked?: boolean; content_types?: unknown },
>(subjects: Entry[]) {
  const merged = new Map<
    string,
    Pick<Entry, "name" | "checked" | "content_types"> & { cms_course_id: Id[] }
  >();
  for (const { name, checked, content_types, cms_course_id } of subjects) {
    if (!merged.has(name)) merged.set(name, { name, cms_course_id: [], checked, content_types });
    merged.get(name)!.cms_course_id.push(...[cms_course_id].flat());
  }
  return [...merged.values()];
}
