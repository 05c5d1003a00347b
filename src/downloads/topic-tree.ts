import { get } from "svelte/store";
import { getContentModuleType } from "../core/content/content-types";
import { EnumDownloadStatus } from "../core/enums";
import { host } from "../core/host/host";
import { getAllFirstUniqueByKey, groupBy } from "../core/values/lists";
import type { DownloadRecord, Id } from "../core/records";
import { downloadsStore, routerStore } from "../core/stores";
import { isSameId } from "../core/values/same-id";
import { unfinishedDownload } from "../offline/download-records";

/**
 * What of a course can be downloaded, as topics with their lessons, and what is on the device. Trees
 * are never changed: a choice makes a new one, which shares with the old what it left alone.
 */

/** What is on the device cannot be chosen to be downloaded, but only to be deleted. */
export type ModalType = "download" | "delete";

export type ContentTypeEntry = { type: string; cms_content_id: Id[]; isSelected: boolean };
export type LessonEntry = {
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

const { COMPLETED, CANCEL } = EnumDownloadStatus;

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
    const entries = getAllFirstUniqueByKey(rows, "lesson_guid").flatMap((row) => {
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

const downloads = (): DownloadRecord[] => get(downloadsStore);

const completed = new WeakMap<DownloadRecord[], Set<Id>>();

/** What the finished downloads brought. */
function completedIds(records = downloads()): Set<Id> {
  let ids = completed.get(records);
  if (!ids) {
    const finished = records.filter(({ status }) => status === COMPLETED);
    ids = new Set(finished.flatMap(({ courses }) => courses[0]?.content_ids ?? []));
    completed.set(records, ids);
  }
  return ids;
}

/** Whether all of it is here. A topic without content counts as here as soon as anything is. */
export function isDownloadedContent(entry: { cms_content_id: Id[] }, records?: DownloadRecord[]) {
  const ids = completedIds(records);
  return ids.size > 0 && entry.cms_content_id.every((id) => ids.has(id));
}

// Choosing

type Selectable = { cms_content_id: Id[]; isSelected: boolean };

const choose = <Entry extends Selectable>(entry: Entry, isSelected: boolean, mode: ModalType) =>
  mode === "download" && isDownloadedContent(entry) ? entry : { ...entry, isSelected };

const areSelected = (entries: Selectable[]) => entries.every(({ isSelected }) => isSelected);

const chooseTypes = (lesson: LessonEntry, isSelected: boolean, mode: ModalType) =>
  lesson.content_types.map((type) => choose(type, isSelected, mode));

function chooseTopic(topic: TopicEntry, isSelected: boolean, mode: ModalType): TopicEntry {
  const lessons = topic.lessons.map((lesson) => ({
    ...choose(lesson, isSelected, mode),
    content_types: chooseTypes(lesson, isSelected, mode),
  }));
  return { ...choose(topic, isSelected, mode), lessons };
}

/** The list with another entry in a place. */
const replaced = <Entry>(entries: Entry[], index: number, change: (entry: Entry) => Entry) =>
  entries.map((entry, place) => (place === index ? change(entry) : entry));

function changeLesson(
  topics: TopicEntry[],
  topicIndex: number,
  lessonIndex: number,
  change: (lesson: LessonEntry) => LessonEntry,
): TopicEntry[] {
  return replaced(topics, topicIndex, (topic) => {
    const lessons = replaced(topic.lessons, lessonIndex, change);
    return { ...topic, lessons, isSelected: areSelected(lessons) };
  });
}

/** Chooses everything, or nothing when everything is chosen. */
export function toggleAllTopicsSelection(topics: TopicEntry[], mode: ModalType): TopicEntry[] {
  const isSelected = !isEverythingSelected(topics, mode);
  return topics.map((topic) => chooseTopic(topic, isSelected, mode));
}

export const toggleTopicSelection = (topics: TopicEntry[], index: number, mode: ModalType) =>
  replaced(topics, index, (topic) => chooseTopic(topic, !topic.isSelected, mode));

export const toggleLessonSelection = (
  topics: TopicEntry[],
  topicIndex: number,
  lessonIndex: number,
  mode: ModalType,
) =>
  changeLesson(topics, topicIndex, lessonIndex, (lesson) => ({
    ...lesson,
    isSelected: !lesson.isSelected,
    content_types: chooseTypes(lesson, !lesson.isSelected, mode),
  }));

export const toggleContentTypeSelection = (
  topics: TopicEntry[],
  [topicIndex, lessonIndex, typeIndex]: [number, number, number],
  mode: ModalType,
) =>
  changeLesson(topics, topicIndex, lessonIndex, (lesson) => {
    const content_types = replaced(lesson.content_types, typeIndex, (type) => ({
      ...type,
      isSelected: !type.isSelected,
    }));
    const isSelected = content_types.every((type) => isChosen(type, mode));
    return { ...lesson, content_types, isSelected };
  });

/** Opens or closes a topic; a closed one closes its lessons. */
export const toggleTopic = (topics: TopicEntry[], index: number) =>
  replaced(topics, index, (topic) => ({
    ...topic,
    isShow: !topic.isShow,
    lessons: topic.isShow
      ? topic.lessons.map((lesson) => ({ ...lesson, isShow: false }))
      : topic.lessons,
  }));

export const toggleLesson = (topics: TopicEntry[], topicIndex: number, lessonIndex: number) =>
  replaced(topics, topicIndex, (topic) => ({
    ...topic,
    lessons: replaced(topic.lessons, lessonIndex, (lesson) => ({
      ...lesson,
      isShow: !lesson.isShow,
    })),
  }));

/** The topics in which the text occurs, whole. */
export function filterTopicsBySearch(topics: TopicEntry[], search: string): TopicEntry[] {
  const text = search.toLowerCase();
  const isFound = (name: string) => name.toLowerCase().includes(text);
  return topics.filter(
    ({ topic_name, lessons }) =>
      isFound(topic_name) ||
      lessons.some(
        ({ lesson_name, content_types }) =>
          isFound(lesson_name) || content_types.some(({ type }) => isFound(type)),
      ),
  );
}

// What is chosen

const lessonsOf = (topics: TopicEntry[]) => topics.flatMap(({ lessons }) => lessons);
const typesOf = (topics: TopicEntry[]) =>
  lessonsOf(topics).flatMap((lesson) => lesson.content_types);

const isChosen = (entry: Selectable, mode: ModalType) =>
  entry.isSelected || (mode === "download" && isDownloadedContent(entry));

export const isEverythingSelected = (topics: TopicEntry[], mode: ModalType) =>
  [topics, lessonsOf(topics), typesOf(topics)].flat().every((entry) => isChosen(entry, mode));

export const hasAnySelection = (topics: TopicEntry[]) =>
  [topics, lessonsOf(topics), typesOf(topics)].flat().some(({ isSelected }) => isSelected);

export const collectSelectedContentIds = (topics: TopicEntry[]): Id[] =>
  typesOf(topics).flatMap((type) => (type.isSelected ? type.cms_content_id : []));

export const countSelectedLessons = (topics: TopicEntry[]) =>
  lessonsOf(topics).filter((lesson) => lesson.isSelected && !isDownloadedContent(lesson)).length;

export function areAllTopicsDownloaded(topics: TopicEntry[]): boolean {
  const ids = topics.flatMap(({ cms_content_id }) => cms_content_id);
  return ids.length > 0 && isDownloadedContent({ cms_content_id: ids });
}

// What is here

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
  const here = completedIds();
  return ids.some((id) => here.has(id));
}

/** How a lesson of a course is marked in lists: all of it is on the device, a part, or nothing. */
export function getLessonAvailabilityClass(
  lesson_guid: string,
  course_id: Id | undefined,
  topics: TopicEntry[],
): "grade-available" | "grade-available-partial" | "" {
  const isCourseHere = downloads().some(
    ({ status, courses: [course] }) =>
      status === COMPLETED && isSameId(course?.course_id, course_id),
  );
  if (!isCourseHere) return "";
  const ids = getLessonContentIds(lesson_guid, topics);
  const here = completedIds();
  const { length } = ids.filter((id) => here.has(id));
  if (!length) return "";
  return length === ids.length ? "grade-available" : "grade-available-partial";
}

/** What has at least begun to come; a finished download may have found all of its files here. */
export function getDownloadedContentIdsForCurrentCourse(): Id[] {
  const { course_id } = get(routerStore);
  return downloads().flatMap(({ status, progress, courses: [course] }) =>
    course?.course_id === course_id &&
    (status === COMPLETED || (progress !== 0 && status !== CANCEL))
      ? course.content_ids
      : [],
  );
}
