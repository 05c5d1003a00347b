import { expect, test } from "vitest";
import { EnumDownloadStatus } from "../core/enums";
import { withImported, withUnrecorded } from "./import-package";

const { COMPLETED, CANCEL } = EnumDownloadStatus;

const row = (cms_course_id: number, content_types: string) => ({
  cms_course_id,
  content_types,
  content_ids: "",
  grade: "9",
  subject: `Subject ${cms_course_id}`,
  title: "",
});
const record = (id: number, status: number, course_id: number) => ({
  id,
  status,
  courses: [{ course_id, content_types: ["video"], content_ids: [] }],
});
const summary = (records: ReturnType<typeof withImported>) =>
  records.map(({ is_import = 0, courses }) => [
    is_import,
    courses.map(({ course_id, content_types }) => [course_id, content_types.join()]),
  ]);

test("the first package of a device is one import", () => {
  expect(summary(withImported([], [row(1, "video"), row(2, "video,game")]))).toEqual([
    [
      1,
      [
        [1, "video"],
        [2, "video,game"],
      ],
    ],
  ]);
});

test("a package renews what is known of its courses and adds the others", () => {
  const records = [record(5, COMPLETED, 1), record(6, CANCEL, 2)];
  expect(summary(withImported(records, [row(1, "video,game"), row(2, "others")]))).toEqual([
    [0, [[1, "video,game"]]],
    [0, [[2, "video"]]],
    [1, [[2, "others"]]],
  ]);
});

test("a course of which only a cancelled download tells counts as imported", () => {
  const records = [record(5, COMPLETED, 1), record(6, CANCEL, 2)];
  const rows = [row(1, "video"), row(2, "game")];
  expect(summary(withUnrecorded(records, rows))).toEqual([
    [0, [[1, "video"]]],
    [0, [[2, "video"]]],
    [1, [[2, "game"]]],
  ]);
  expect(withUnrecorded(records, [])).toBe(records);
});
