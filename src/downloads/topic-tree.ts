import { get } from "svelte/store";
import { getContentModuleType } from "../core/content/content-types";
import { EnumDownloadStatus } from "../core/enums";
import { host } from "../core/host/host";
import { groupBy } from "../core/values/lists";
import type { DownloadRecord, Id } from "../core/records";
import { downloadsStore, routerStore } from "../core/stores";

/** What of a course can be downloaded, as topics with their lessons, and what is on the device. */

type ContentTypeEntry = { type: string; cms_content_id: Id[]; isSelected: boolean };
type LessonEntry = {
  lesson_guid: string;
  lesson_name: string;
  cms_content_id: Id[];
  content_types: ContentTypeEntry[];
  isSelected: boolean;
  isShow: boolean;
};
export type TopicEntry = {
  topic_name: string;
  lessons: LessonEntry[];
  cms_content_id: Id[];
  isSelected: boolean;
  isShow: boolean;
};

type LessonRow = { lesson_guid: string; lesson_name: string; topic_name: string };
type ContentRow = { lesson_guid: string; cms_content_id: Id; content_type: string };
/** The reply to `offline_lessons_content`. */
export type CourseContent = { lessons?: LessonRow[]; content?: ContentRow[] };

const { START, PAUSE, IN_PROGRESS, COMPLETED, CANCEL } = EnumDownloadStatus;
const UNFINISHED: number[] = [IN_PROGRESS, START, PAUSE];

function lessonEntry({ lesson_guid, lesson_name }: LessonRow, rows: ContentRow[]): LessonEntry {
  const types = new Map<string, ContentTypeEntry>();
  for (const { content_type, cms_content_id } of rows) {
    const type = getContentModuleType(content_type);
    const entry = types.get(type) ?? { type, cms_content_id: [], isSelected: false };
    entry.cms_content_id.push(cms_content_id);
    types.set(type, entry);
  }
  return {
    lesson_guid,
    lesson_name,
    cms_content_id: rows.map((row) => row.cms_content_id),
    content_types: [...types.values()],
    isSelected: false,
    isShow: false,
  };
}

export function buildTopicTree({ lessons, content }: CourseContent = {}): TopicEntry[] {
  const contentOf = groupBy(content ?? [], "lesson_guid");
  return [...groupBy(lessons ?? [], "topic_name")].map(([topic_name, rows]) => {
    const entries = rows.flatMap((row) => {
      const rowContent = contentOf.get(row.lesson_guid);
      // A lesson without content is no lesson to download.
      return rowContent ? lessonEntry(row, rowContent) : [];
    });
    return {
      topic_name,
      lessons: entries,
      cms_content_id: entries.flatMap((entry) => entry.cms_content_id),
      isSelected: false,
      isShow: false,
    };
  });
}

const contentIds = new WeakMap<TopicEntry[], Map<string, Id[]>>();

/** Lists ask for every one of their lessons, so the ids of a tree are gathered once. */
function getLessonContentIds(lesson_guid: string, topics: TopicEntry[]): Id[] {
  let known = contentIds.get(topics);
  if (!known) {
    known = new Map();
    for (const lesson of topics.flatMap((topic) => topic.lessons)) {
      const ids = known.get(lesson.lesson_guid) ?? [];
      known.set(lesson.lesson_guid, [...ids, ...lesson.cms_content_id]);
    }
    contentIds.set(topics, known);
  }
  return known.get(lesson_guid) ?? [];
}

const downloads = (): DownloadRecord[] => get(downloadsStore) ?? [];

export const unfinishedDownload = (records: DownloadRecord[] | null) =>
  records?.find(({ status }) => UNFINISHED.includes(status));

type Lesson = { lesson_guid: string };

export function isLessonDownloading(
  { lesson_guid }: Lesson,
  topics: TopicEntry[],
  isOnline: boolean,
): boolean {
  const running = isOnline ? unfinishedDownload(downloads()) : undefined;
  if (!running) return false;
  const ids = getLessonContentIds(lesson_guid, topics);
  return running.courses.some(({ content_ids }) => content_ids.some((id) => ids.includes(id)));
}

/** One downloaded content is enough. */
export function isLessonAvailableOffline(
  { lesson_guid }: Lesson,
  isOnline: boolean,
  topics: TopicEntry[],
): boolean {
  if (isOnline || !host.followsConnection) return true;
  const ids = getLessonContentIds(lesson_guid, topics);
  return downloads().some(
    ({ status, courses }) =>
      status === COMPLETED && courses[0]?.content_ids.some((id) => ids.includes(id)),
  );
}

export function getDownloadedContentIdsForCurrentCourse(): Id[] {
  const { course_id } = get(routerStore) ?? {};
  return downloads().flatMap(({ status, progress, courses: [course] }) =>
    course?.course_id === course_id && progress !== 0 && status !== CANCEL
      ? course.content_ids
      : [],
  );
}
