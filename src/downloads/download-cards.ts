import { EnumDownloadStatus } from "../core/enums";
import type { DownloadRecord } from "../core/records";
import { generateSubjectGradeSummary } from "../core/values/lists";
import { getLocalDateObject } from "../core/values/time";

const { CANCEL, COMPLETED } = EnumDownloadStatus;

/** One course stands for all of the same subject and grade. */
function withoutDoubles(download: DownloadRecord): DownloadRecord {
  const courses = new Map(
    [...download.courses].reverse().map((course) => [`${course.subject}|${course.grade}`, course]),
  );
  return { ...download, courses: [...courses.values()].reverse() };
}

const newestFirst = (first: DownloadRecord, second: DownloadRecord) =>
  Date.parse(second.date ?? "") - Date.parse(first.date ?? "") || 0;

/** Those that go on or can, and those that are over; one of no course yet has nothing to show. */
export function groupDownloads(downloads: DownloadRecord[]) {
  const shown = downloads
    .filter(({ courses }) => courses.length)
    .map(withoutDoubles)
    .sort(newestFirst);
  const isOver = ({ status }: DownloadRecord) => status === COMPLETED || status === CANCEL;
  return {
    active: shown.filter((download) => !isOver(download)),
    previous: shown.filter(isOver),
  };
}

export const subjectLines = ({ courses }: DownloadRecord) =>
  generateSubjectGradeSummary(
    courses.map(({ subject, grade }) => ({ subject: String(subject ?? ""), grade })),
  );

/** The list has local times. */
export const dayOf = ({ date = "" }: DownloadRecord) => getLocalDateObject(new Date(date)).date;
