import { expect, test } from "vitest";
import { EnumDownloadStatus } from "../core/enums";
import { downloadsStore, routerStore } from "../core/stores";
import {
  buildTopicTree,
  getDownloadedContentIdsForCurrentCourse,
  isLessonDownloading,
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
  lessons: [lesson("a", "One"), lesson("b", "Two"), lesson("c", "One"), lesson("empty", "Two")],
  content: [
    content("a", 31, "video"),
    content("a", 12, "assessment"),
    content("a", 33, "html_zip"),
    content("c", 24, "crossword"),
  ],
});

test("a course becomes topics, lessons with content, and kinds of content", () => {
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

test("says which lessons are being downloaded, and what of the course the device has", () => {
  const record = (status: number, progress: number, ...content_ids: number[]) => ({
    id: status,
    status,
    progress,
    courses: [{ course_id: 7, content_types: [], content_ids }],
  });
  const { COMPLETED, PAUSE, CANCEL } = EnumDownloadStatus;
  downloadsStore.set([record(CANCEL, 1, 12), record(COMPLETED, 1, 31), record(PAUSE, 0, 24)]);
  routerStore.set({ course_id: 7 });
  const isDownloading = (lesson_guid: string, isOnline = true) =>
    isLessonDownloading({ lesson_guid }, tree, isOnline);
  expect([isDownloading("a"), isDownloading("c"), isDownloading("c", false)]).toEqual([
    false,
    true,
    false,
  ]);
  expect(getDownloadedContentIdsForCurrentCourse()).toEqual([31]);
});
