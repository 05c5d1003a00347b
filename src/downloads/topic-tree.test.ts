import { expect, test } from "vitest";
import { EnumDownloadStatus } from "../core/enums";
import { downloadsStore, routerStore } from "../core/stores";
import {
  areAllTopicsDownloaded,
  buildTopicTree,
  collectSelectedContentIds,
  countSelectedLessons,
  filterTopicsBySearch,
  getDownloadedContentIdsForCurrentCourse,
  getLessonAvailabilityClass,
  isEverythingSelected,
  isLessonDownloading,
  toggleAllTopicsSelection,
  toggleContentTypeSelection,
  toggleLessonSelection,
  toggleTopicSelection,
} from "./topic-tree";

const lesson = (lesson_guid: string, topic_name: string) => ({
  lesson_guid,
  topic_name,
  lesson_name: lesson_guid,
});
const content = (lesson_guid: string, cms_content_id: number, content_type: string) => ({
  lesson_guid,
  cms_content_id,
  content_type,
});

const tree = buildTopicTree({
  lessons: [
    lesson("a", "One"),
    lesson("b", "Two"),
    lesson("c", "One"),
    lesson("empty", "Two"),
    lesson("a", "One"),
  ],
  content: [
    content("a", 31, "video"),
    content("a", 12, "assessment"),
    content("a", 33, "html_zip"),
    content("c", 24, "crossword"),
  ],
});

test("a course becomes topics, lessons with content, each once, and kinds of content", () => {
  const kinds = tree.map(({ topic_name, cms_content_id, lessons }) => [
    topic_name,
    cms_content_id,
    lessons.flatMap((entry) =>
      entry.content_types.map((kind) => [entry.lesson_guid, kind.type, kind.cms_content_id]),
    ),
  ]);
  expect(kinds).toEqual([
    [
      "One",
      [31, 12, 33, 24],
      [
        ["a", "video", [31, 33]],
        ["a", "assessment", [12]],
        ["c", "games", [24]],
      ],
    ],
    ["Two", [], []],
  ]);
  expect(buildTopicTree()).toEqual([]);
});

const record = (status: number, progress: number, ...content_ids: number[]) => ({
  id: status,
  status,
  progress,
  courses: [{ course_id: 7, content_types: [], content_ids }],
});
const { COMPLETED, PAUSE, CANCEL } = EnumDownloadStatus;

test("what is here cannot be chosen to be downloaded, but to be deleted", () => {
  downloadsStore.set([record(COMPLETED, 1, 31, 12, 33)]);
  const [one] = toggleTopicSelection(tree, 0, "download");
  expect(one.lessons.map(({ isSelected }) => isSelected)).toEqual([false, true]);
  expect(collectSelectedContentIds([one])).toEqual([24]);
  expect(countSelectedLessons([one])).toBe(1);
  expect(isEverythingSelected([one], "download")).toBe(true);
  expect(collectSelectedContentIds(toggleAllTopicsSelection(tree, "delete"))).toHaveLength(4);

  downloadsStore.set([record(COMPLETED, 1, 31, 12, 33, 24)]);
  expect(areAllTopicsDownloaded(tree)).toBe(true);
  expect(collectSelectedContentIds(toggleAllTopicsSelection(tree, "download"))).toEqual([]);
});

test("a lesson is chosen with the last of its kinds, a topic with the last of its lessons", () => {
  downloadsStore.set([]);
  const video = toggleContentTypeSelection(tree, [0, 0, 0], "download");
  expect([video[0].isSelected, video[0].lessons[0].isSelected]).toEqual([false, false]);
  const lesson = toggleContentTypeSelection(video, [0, 0, 1], "download");
  expect([lesson[0].isSelected, lesson[0].lessons[0].isSelected]).toEqual([false, true]);
  const topic = toggleLessonSelection(lesson, 0, 1, "download");
  expect(topic[0].isSelected).toBe(true);
  expect(collectSelectedContentIds(toggleLessonSelection(topic, 0, 0, "download"))).toEqual([24]);
});

test.each([
  ["VID", ["One"]],
  ["two", ["Two"]],
  ["", ["One", "Two"]],
])("the search for %j finds %j", (text, names) => {
  expect(filterTopicsBySearch(tree, text).map(({ topic_name }) => topic_name)).toEqual(names);
});

test("says which lessons are being downloaded, and what of the course the device has", () => {
  downloadsStore.set([record(CANCEL, 1, 12), record(COMPLETED, 0, 31), record(PAUSE, 0, 24)]);
  routerStore.set({ course_id: 7 });
  const isDownloading = (lesson_guid: string, isOnline = true) =>
    isLessonDownloading({ lesson_guid }, tree, isOnline);
  expect([isDownloading("a"), isDownloading("c"), isDownloading("c", false)]).toEqual([
    false,
    true,
    false,
  ]);
  expect(getDownloadedContentIdsForCurrentCourse()).toEqual([31]);
  expect(getLessonAvailabilityClass("a", 7, tree)).toBe("grade-available-partial");
  expect(getLessonAvailabilityClass("a", 8, tree)).toBe("");
});
