/*
 * Checks the questions that pages ask of the download list: what is covered, finished or brought,
 * how subjects are merged and split, and under which key the list is kept. All but the key work on
 * plain records passed in; the key is read from the user store.
 */
import { expect, test } from "vitest";
import {
  broughtOf,
  checkAllContentDownloaded,
  formateSubjectByCourseId,
  getKeyForDownloads,
  isCompleteContentDownloaded,
  mergedSubjectByCourseId,
} from "./download-records";
import { EnumDownloadStatus } from "../core/enums";
import type { DownloadRecord } from "../core/records";
import { setUserStore } from "../core/stores";

/**
 * Both content lists stay empty, so these records differ only in status and courses.
 */
const record = (status: number, ...ids: number[]): DownloadRecord => ({
  id: 1,
  status,
  courses: ids.map((course_id) => ({ course_id, content_types: [], content_ids: [] })),
});
const { CANCEL, START, COMPLETED } = EnumDownloadStatus;

test("every course must be in a download that was not cancelled", () => {
  const cards = [{ subjects: [{ cms_course_id: [3, 7] }, { cms_course_id: "9" }] }];
  expect(checkAllContentDownloaded(cards, [record(START, 3, 7), record(COMPLETED, 9)])).toBe(true);
  expect(checkAllContentDownloaded(cards, [record(START, 3, 7), record(CANCEL, 9)])).toBe(false);
});

// With no records the answer is false; with records but none finished, the search itself finds
// nothing and gives undefined.
test("no list and a list without a finished download are told apart", () => {
  expect(isCompleteContentDownloaded([])).toBe(false);
  expect(isCompleteContentDownloaded([record(START, 3)])).toBeUndefined();
});

test("a learner has what all downloads of a course brought, not only the last", () => {
  const download = (status: number, course_id: number, ...content_ids: number[]) => ({
    id: 1,
    status,
    courses: [{ course_id, content_types: [], content_ids }],
  });
  // Content 12 came twice but counts once, 14 belongs to a cancelled download and 15 to another
  // course. The text "71" must match the number 71.
  const downloads = [
    download(COMPLETED, 71, 11, 12),
    download(COMPLETED, 71, 12, 13),
    download(CANCEL, 71, 14),
    download(COMPLETED, 72, 15),
  ];
  expect(broughtOf("71", downloads)).toEqual(["11", "12", "13"]);
});

test("courses of a subject are merged by its name and split again", () => {
  const [maths, ...others] = mergedSubjectByCourseId([
    { name: "Maths", cms_course_id: 3, checked: true, grade: 5 },
    { name: "Physics", cms_course_id: 4 },
    { name: "Maths", cms_course_id: 7, checked: false },
  ]);
  // The first Maths entry decides `checked`, so the later false is lost, and `grade` is not
  // carried over.
  expect(maths).toEqual({ name: "Maths", cms_course_id: [3, 7], checked: true });
  expect(others).toHaveLength(1);
  expect(formateSubjectByCourseId([maths]).map((entry) => entry.cms_course_id)).toEqual([3, 7]);
});

// "Learner" with a capital shows that the case of a role does not matter.
test.each([
  ["Learner", 12],
  ["campusadmin", "downloads"],
  ["teacher", ""],
])("the list of a %s is kept under %j", (active_role, key) => {
  setUserStore({ user_id: 12, active_role });
  expect(getKeyForDownloads()).toBe(key);
});
