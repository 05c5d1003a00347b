import { beforeEach, expect, test, vi } from "vitest";
import { ask, farid, MATHS, openSchool, put, SCIENCE } from "./school.fixture";

let database: Awaited<ReturnType<typeof openSchool>>;
beforeEach(async () => void (database = await openSchool()));

const progress = (lesson_guid: string, completion: number, fields: object = {}) => ({
  institution_id: 1,
  user_id: 11,
  class_id: 501,
  cms_course_id: 71,
  lesson_guid,
  completion,
  completion_type: completion === 100 ? 2 : 1,
  ...fields,
});
type Lesson = { lesson_name: string; completion: number; class_id: number };
const summary = (lessons: Lesson[]) =>
  lessons.map(({ lesson_name, completion }) => `${lesson_name} ${completion}`);

test("a lesson is listed once, with the server's progress before the device's", async () => {
  await put(
    "users_lessons",
    progress("71-1", 33, { is_local_entry: 1 }),
    progress("71-1", 66),
    progress("71-2", 50, { user_id: 12 }),
  );
  expect(summary(await ask("course_lessons", SCIENCE))).toEqual([
    "Cells 66",
    "Leaves 0",
    "Food chains 0",
  ]);
  const found = await ask("lessons_search", { search_string: "e", class_id: 0 });
  expect(summary(found.result)).toEqual(["Cells 66", "Leaves 0"]);
});

test("people find the lessons of their own classes", async () => {
  const search = async (fields: object, person?: object) =>
    summary(
      (await ask("lessons_search", { search_string: "", class_id: 0, ...fields }, person)).result,
    );
  expect(await search({})).toEqual(["Cells 0", "Food chains 0", "Fractions 0", "Leaves 0"]);
  expect(await search({ class_id: 502 })).toEqual(["Fractions 0"]);
  expect(await search({}, farid)).toHaveLength(3);
  expect(await search({ search_string: "' OR 1 --" })).toEqual([]);
});

test("learners see their progress in the modules of a lesson, teachers the modules alone", async () => {
  const place = { lesson_guid: "71-1", cms_course_id: 71 };
  await put("content", { cms_content_id: 39, content_type: "Link" });
  await put("lessons_content", { ...place, cms_content_id: 39 });
  const module = { user_id: 11, institution_id: 1, class_id: 501, cms_content_id: 3110 };
  await put("users_content", { ...module, content_status: 3, attempts: 2 });
  const modules = await ask("lesson_modules", { ...SCIENCE, ...place });
  expect(modules.map((row: { content_type: string }) => row.content_type)).toEqual([
    "video",
    "assessment",
    "crossword",
  ]);
  expect(modules[0]).toMatchObject({ ...place, content_status: 3, attempts: 2, direct_url: null });
  expect(modules[1]).toMatchObject({ content_status: null });
  expect((await ask("lesson_modules", { ...SCIENCE, ...place }, farid))[0]).not.toHaveProperty(
    "content_status",
  );
});

test("what of a course can be kept is known", async () => {
  const { lessons, content } = await ask("offline_lessons_content", MATHS);
  expect(lessons).toEqual([
    { lesson_guid: "72-1", lesson_num: 1, lesson_name: "Fractions", topic_name: "Basics" },
  ]);
  expect(content).toHaveLength(3);
});

test("the next lesson of each class is recommended, as long as there is one", async () => {
  await put("users_lessons", progress("71-1", 100), progress("71-2", 100, { completion_type: 3 }));
  const recommended = async () => (await ask("learner_recommendations", {})).lessons;
  expect(await recommended()).toMatchObject([
    {
      lesson_guid: "71-2",
      lesson_name: "Leaves",
      completion: 100,
      class_id: 501,
      course_id: 71,
      subject: "Science",
      grade: "7",
    },
    { lesson_guid: "72-1", class_id: 502 },
  ]);
  database.exec(
    "UPDATE users_lessons SET completion_type = 2; DELETE FROM lessons_content WHERE lesson_guid = '71-3'",
  );
  expect(summary(await recommended())).toEqual(["Fractions 0"]);
});

test("what the device does not know is empty, and no failure", async () => {
  const told = vi.spyOn(console, "error").mockImplementation(() => {});
  expect(await ask("learner_assignments", {})).toEqual({});
  expect(told).toHaveBeenCalledOnce();
});
