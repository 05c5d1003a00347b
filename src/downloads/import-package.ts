import { get } from "svelte/store";
import { EnumDownloadStatus } from "../core/enums";
import { host } from "../core/host/host";
import type { DownloadRecord } from "../core/records";
import { downloadsStore } from "../core/stores";
import { isSameId } from "../core/values/same-id";
import { getCurrentDateAndTime } from "../core/values/time";
import { isInProgress, isOfLearner } from "../offline/download-records";

const { CANCEL, COMPLETED } = EnumDownloadStatus;

type CourseRow = Awaited<
  ReturnType<(typeof import("../offline/sync/synchronisation"))["getDownloadedCourses"]>
>[number];

/** None of a course from which a learner has chosen single lessons. */
const typesOf = ({ content_types }: CourseRow) => content_types.split(",").filter(Boolean);

/** A finished download that brought the courses from a package: it has no size. */
function importRecord(rows: CourseRow[]): DownloadRecord {
  return {
    id: Math.floor(Math.random() * Date.now()),
    courses: rows.map((row) => ({
      course_id: row.cms_course_id,
      content_ids: [],
      content_types: typesOf(row),
      grade: row.grade,
      subject: row.subject,
    })),
    status: COMPLETED,
    date: getCurrentDateAndTime(),
    progress: 0,
    total: 0,
    percentage: 100,
    is_import: 1,
  };
}

/** The list of downloads with what a package has brought, whatever it knew of those courses. */
export function withImported(records: DownloadRecord[], rows: CourseRow[]): DownloadRecord[] {
  const known = new Set<string>();
  const updated = records.map((record) => {
    if (record.status !== COMPLETED) return record;
    const courses = record.courses.map((course) => {
      const row = rows.find(({ cms_course_id }) => isSameId(cms_course_id, course.course_id));
      if (!row) return course;
      known.add(String(row.cms_course_id));
      return { ...course, content_types: typesOf(row) };
    });
    return { ...record, courses };
  });
  const added = rows.filter(({ cms_course_id }) => !known.has(String(cms_course_id)));
  if (!added.length) return updated;
  // A device without downloads shows one package as one import.
  const imports = records.length ? added.map((row) => importRecord([row])) : [importRecord(added)];
  return [...updated, ...imports];
}

/** The list with the courses that lie on the device and of which it tells nothing. */
export function withUnrecorded(records: DownloadRecord[], rows: CourseRow[]): DownloadRecord[] {
  const told = records
    .filter(({ status }) => status !== CANCEL)
    .flatMap(({ courses }) => courses.map(({ course_id }) => String(course_id)));
  const untold = rows.filter(({ cms_course_id }) => !told.includes(String(cms_course_id)));
  if (!untold.length) return records;
  return [
    ...records,
    ...(records.length ? untold.map((row) => importRecord([row])) : [importRecord(untold)]),
  ];
}

/** Campus administrators see all that their device has, whoever brought it there. */
export async function recordCourses(): Promise<void> {
  const { getDownloadedCourses } = await import("../offline/sync/synchronisation");
  const rows = await getDownloadedCourses();
  // The list of the learner who was here before may still be in memory.
  const records = get(downloadsStore).filter((record) => !isOfLearner(record));
  // A download that runs writes its own record.
  if (isInProgress(records)) return;
  const complete = withUnrecorded(records, rows);
  if (complete !== records) downloadsStore.set(complete);
}

/** Lets people choose a package of courses; false when nothing was imported. */
export async function importPackage(): Promise<boolean> {
  if (!(await host.device?.importPackage?.())) return false;
  const { getDownloadedCourses } = await import("../offline/sync/synchronisation");
  const records = withImported(get(downloadsStore), await getDownloadedCourses());
  if (records.length) downloadsStore.set(records);
  return records.length > 0;
}
