import { beforeEach, expect, test } from "vitest";
import { ask, farid, openSchool, put, SCIENCE } from "./school.fixture";

let database: Awaited<ReturnType<typeof openSchool>>;
beforeEach(async () => void (database = await openSchool()));

const rows = (sql: string) => database.selectObjects(sql);
const place = { ...SCIENCE, cms_course_id: 71, lesson_guid: "71-1" };
const save = (content_id: number, content_status: number, person?: object) =>
  ask("set_module_status", { ...place, content_id, content_status }, person);
const watch = (content_id: number, fields: object = {}) =>
  ask("module_time_save", {
    ...place,
    content_id,
    total_time_in_seconds: 40,
    content_status: 1,
    ...fields,
  });
const lesson = () =>
  rows(
    "SELECT completion, completion_type, completed_on IS NOT NULL AS is_dated FROM users_lessons",
  )[0];

test("a lesson is complete with the last of its modules, and stays so", async () => {
  await save(3110, 1);
  expect(lesson()).toEqual({ completion: 0, completion_type: 0, is_dated: 0 });
  await save(3110, 2);
  expect(lesson()).toEqual({
    completion: expect.closeTo(33.3, 1),
    completion_type: 1,
    is_dated: 0,
  });
  await save(1111, 2);
  await save(2112, 2);
  expect(lesson()).toEqual({ completion: 100, completion_type: 2, is_dated: 1 });
  expect(
    rows("SELECT DISTINCT attempts, completion, content_status, is_local_entry FROM users_content"),
  ).toEqual([{ attempts: 1, completion: 100, content_status: 2, is_local_entry: 1 }]);
  await save(3110, 1);
  expect(rows("SELECT content_status FROM users_content WHERE cms_content_id = 3110")).toEqual([
    { content_status: 2 },
  ]);
});

test("a video that is watched later leaves a lesson complete that its test has completed", async () => {
  await put("users_lessons", {
    institution_id: 1,
    user_id: 11,
    class_id: 501,
    cms_course_id: 71,
    lesson_guid: "71-1",
    completion: 100,
    completion_type: 2,
    completed_on: "2026-01-05 10:00:00",
  });
  await save(3110, 2);
  expect(rows("SELECT completion, completion_type, completed_on FROM users_lessons")).toEqual([
    { completion: 100, completion_type: 2, completed_on: "2026-01-05 10:00:00" },
  ]);
});

const attempts = () =>
  rows(
    "SELECT id, time_spent_in_seconds AS time, completion, content_status, is_synced FROM users_content_attempts",
  );

test("watching adds to one attempt until that is closed for sending, and a completed one stays completed", async () => {
  await save(3110, 1);
  await Promise.all([watch(3110), watch(3110)]);
  const watched = { id: null, time: 10, completion: 25, content_status: 1, is_synced: 0 };
  expect(attempts()).toEqual([watched]);
  expect(rows("SELECT time_spent_in_seconds AS time, completion FROM users_content")).toEqual([
    { time: 10, completion: 25 },
  ]);

  await save(3110, 2);
  await watch(3110);
  const done = { id: null, time: 25, completion: 100, content_status: 2, is_synced: 0 };
  expect(attempts()).toEqual([done]);

  database.exec("UPDATE users_content_attempts SET is_processed = 1");
  await watch(3110);
  expect(attempts()).toEqual([done, { ...watched, time: 5, completion: 12.5 }]);
});

test("a teacher who looks at a lesson leaves no trace", async () => {
  await save(3110, 2, farid);
  await ask("module_time_save", { ...place, content_id: 3110 }, farid);
  expect(attempts()).toEqual([]);
  expect(lesson()).toBeUndefined();
});

test("a row of this device keeps no row of the server out", async () => {
  await save(3110, 1);
  const ids = rows("SELECT id FROM users_lessons UNION SELECT id FROM users_content");
  expect(ids.every(({ id }) => Number(id) < 0)).toBe(true);
});
