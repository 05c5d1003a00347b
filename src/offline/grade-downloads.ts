import { lessonDefaultContentTypes } from "../core/content/content-types";
import { EnumDownloadStatus } from "../core/enums";
import type { DownloadCourseSpec, DownloadRecord, Id } from "../core/records";
import { groupBy } from "../core/values/lists";
import { isSameId } from "../core/values/same-id";

/** What of a campus's grades is on the device, as the list of downloads tells it. */

const { CANCEL, PAUSE, COMPLETED } = EnumDownloadStatus;

type CourseRow = {
  grade: string;
  subject: string;
  cms_course_id?: Id;
  course_id?: Id;
  content_types: string[];
};
type Subject = { name: string; cms_course_id: Id | Id[] };
export type GradeItem = { grade: string; subject: Subject[]; content_types: string[] };

const coursesOf = ({ subject }: GradeItem) => subject.flatMap((entry) => entry.cms_course_id);
const isOneOf = (id: Id, ids: Id[]) => ids.some((other) => isSameId(other, id));

const finishedCourses = (downloads: DownloadRecord[]) =>
  downloads.filter(({ status }) => status === COMPLETED).flatMap(({ courses }) => courses);

function organizeSubjects(rows: CourseRow[]): Subject[] {
  return [...groupBy(rows, "subject")].map(([name, courses]) => {
    const ids = courses.map(({ cms_course_id, course_id }) => cms_course_id ?? course_id ?? 0);
    return { name, cms_course_id: ids.length === 1 ? ids[0] : ids };
  });
}

/** The courses by grade and subject: numbered grades first, the others as they come. */
export function organizeLessonsByGrades(rows: CourseRow[]): GradeItem[] {
  const place = ({ grade }: GradeItem) => (/^(0|[1-9]\d*)$/.test(grade) ? Number(grade) : Infinity);
  return [...groupBy(rows, "grade")]
    .map(([grade, courses]) => ({
      grade: String(grade),
      subject: organizeSubjects(courses),
      content_types: courses[0].content_types,
    }))
    .sort((first, second) => place(first) - place(second) || 0);
}

/** Whether every course of a grade is here with all kinds of content. */
export function checkContentAvailability(downloads: DownloadRecord[], item: GradeItem): boolean {
  const finished = finishedCourses(downloads).filter(({ grade }) => grade === item.grade);
  return coursesOf(item).every((id) => {
    const courses = finished.filter(({ course_id }) => isSameId(course_id, id));
    const types = courses.flatMap(({ content_types }) => content_types);
    return lessonDefaultContentTypes.every((type) => types.includes(type));
  });
}

/** Whether some of a grade's subjects is here with some of the kinds of content. */
export function checkPartialContentAvailability(
  downloads: DownloadRecord[],
  item: GradeItem,
): boolean {
  const names: unknown[] = item.subject.map(({ name }) => name);
  return finishedCourses(downloads).some(
    ({ grade, subject, course_id, content_types }) =>
      grade === item.grade &&
      names.includes(subject) &&
      isOneOf(course_id, coursesOf(item)) &&
      content_types.some((type) => item.content_types.includes(type)),
  );
}

/** The id of the paused download that has all of a grade's courses, or false. */
export function isDownloadPaused(item: GradeItem, downloads: DownloadRecord[]): Id | false {
  const paused = downloads.find(({ status, courses }) => {
    const ids = courses.map(({ course_id }) => course_id);
    return status === PAUSE && coursesOf(item).every((id) => isOneOf(id, ids));
  });
  return paused?.id ?? false;
}

/** What of the chosen courses is still to be asked for: no download has it or is bringing it. */
export function formateDownloadData<Row extends { cms_course_id: Id; content_types: string[] }>(
  rows: Row[],
  downloads: DownloadRecord[],
): Row[] {
  const asked: DownloadCourseSpec[] = downloads
    .filter(({ status }) => status !== CANCEL)
    .flatMap(({ courses }) => courses)
    .filter(({ content_types }) => content_types.length);
  return rows.flatMap((row) => {
    const courses = asked.filter(({ course_id }) => isSameId(course_id, row.cms_course_id));
    const isWhole = courses.some(
      ({ content_types }) => content_types.length === lessonDefaultContentTypes.length,
    );
    if (isWhole) return [];
    const [first] = courses;
    const content_types = first
      ? lessonDefaultContentTypes.filter((type) => !first.content_types.includes(type))
      : [...row.content_types];
    return { ...row, content_types };
  });
}
