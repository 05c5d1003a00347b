import { expect, test } from "vitest";
import { EnumDownloadStatus } from "../core/enums";
import type { DownloadRecord } from "../core/records";
import {
  checkContentAvailability,
  checkPartialContentAvailability,
  formateDownloadData,
  isDownloadPaused,
  organizeLessonsByGrades,
} from "./grade-downloads";

const { CANCEL, PAUSE, COMPLETED } = EnumDownloadStatus;
const ALL = ["assessment", "video", "game", "others"];

const row = (grade: string, subject: string, cms_course_id: number) => ({
  grade,
  subject,
  cms_course_id,
  content_types: ALL,
});
const record = (status: number, types: string, grade = "9", id = 1): DownloadRecord => ({
  id,
  status,
  courses: [
    { course_id: 11, grade, subject: "Maths", content_ids: [], content_types: types.split(" ") },
  ],
});
const [nine] = organizeLessonsByGrades([row("9", "Maths", 11)]);

test("courses stand by grade, and those of one subject together", () => {
  const rows = [
    row("10", "Maths", 13),
    row("9", "Maths", 11),
    row("KG", "Play", 14),
    row("9", "Maths", 12),
  ];
  expect(organizeLessonsByGrades(rows).map(({ grade, subject }) => [grade, subject])).toEqual([
    ["9", [{ name: "Maths", cms_course_id: [11, 12] }]],
    ["10", [{ name: "Maths", cms_course_id: 13 }]],
    ["KG", [{ name: "Play", cms_course_id: 14 }]],
  ]);
});

test.each([
  ["nothing", [], false, false],
  ["videos", [record(COMPLETED, "video")], false, true],
  ["all in two downloads", ["video assessment", "game others"], true, true],
  ["one of the two cancelled", [record(COMPLETED, "video"), record(CANCEL, "game")], false, true],
  ["all of another grade", [record(COMPLETED, ALL.join(" "), "09")], false, false],
])("with %s a grade is here or not", (_, downloads, isWhole, isPartial) => {
  const records = downloads.map((entry) =>
    typeof entry === "string" ? record(COMPLETED, entry) : entry,
  );
  expect(checkContentAvailability(records, nine)).toBe(isWhole);
  expect(checkPartialContentAvailability(records, nine)).toBe(isPartial);
});

test("the first paused download of a grade is the one to resume", () => {
  const downloads = [record(COMPLETED, "video", "9", 1), record(PAUSE, "video", "9", 2)];
  expect(isDownloadPaused(nine, [...downloads, record(PAUSE, "game", "9", 3)])).toBe(2);
  expect(isDownloadPaused(nine, downloads.slice(0, 1))).toBe(false);
});

test.each([
  ["nothing", [], ALL],
  ["a paused one with all", [record(PAUSE, ALL.join(" "))], undefined],
  ["a cancelled one with all", [record(CANCEL, ALL.join(" "))], ALL],
  [
    "two with a part",
    [record(PAUSE, "video"), record(COMPLETED, "game")],
    ["assessment", "game", "others"],
  ],
])("after %s a new download asks for what is missing", (_, downloads, types) => {
  expect(formateDownloadData([row("9", "Maths", 11)], downloads)[0]?.content_types).toEqual(types);
});
