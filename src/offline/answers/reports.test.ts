import { beforeEach, expect, test } from "vitest";
import { ask, day, farid, openSchool, put, SCIENCE } from "./school.fixture";

const period = { start_date: day(-30), end_date: day(0) };
const inClass = { ...SCIENCE, ...period };
const at = (distance: number, time = "10:00:00") => `${day(distance)} ${time}`;

const progress = (user_id: number, lesson_num: number, fields: object) => ({
  institution_id: 1,
  user_id,
  class_id: 501,
  cms_course_id: 71,
  lesson_guid: `71-${lesson_num}`,
  completion: 100,
  completion_type: 2,
  is_trackable_attempted: 1,
  avg_accuracy: null,
  attempted_on: at(-lesson_num),
  completed_on: at(-lesson_num),
  ...fields,
});

beforeEach(async () => {
  await openSchool();
  await put(
    "users_lessons",
    progress(11, 1, { avg_accuracy: 90 }),
    progress(11, 2, { avg_accuracy: 40, completion_type: 3, completed_on: null }),
    // The same lesson, as this device wrote it before the synchronisation.
    progress(11, 1, { avg_accuracy: 10, is_local_entry: 1 }),
    progress(12, 1, { avg_accuracy: 70 }),
    progress(12, 2, {}),
    progress(12, 3, { is_trackable_attempted: 0, completed_on: at(-1, "23:59:30") }),
    // Whoever has left the class counts no more.
    progress(13, 1, { avg_accuracy: 0 }),
  );
});

test("a teacher reads the figures of a class", async () => {
  const { report, ...others } = await ask("performance_teacher", inClass, farid);
  expect(report).toEqual([
    { active_users: 2, time_spent_in_seconds: 0 },
    { lessons_avg_accuracy: expect.closeTo(66.67, 1) },
    { assignment_accuracy: 0, total_assignments: 0 },
  ]);
  expect(others).toEqual({ total_turnedIn: [], assignment_status: [] });

  const { strength, weakness } = await ask("performance_lessons_summary", inClass, farid);
  const cells = { lesson_guid: "71-1", lesson_name: "Cells", students: 2, avg_accuracy: 80 };
  const leaves = { lesson_guid: "71-2", lesson_name: "Leaves", students: 2, avg_accuracy: 40 };
  expect([strength, weakness]).toEqual([
    [cells, leaves],
    [leaves, cells],
  ]);

  const { result } = await ask("class_performance_summary", inClass, farid);
  expect(result).toMatchObject([
    { type: "lesson", user_id: 11, full_name: "zarmina", avg_accuracy: 65, items_taken: 2 },
    { user_id: 12, avg_accuracy: 70, items_taken: 2 },
  ]);
  const lessons = await ask("teacher_class_performance", { ...inClass, page: 1 }, farid);
  expect(lessons).toMatchObject({
    result: [
      { lesson_name: "Cells", topic_name: "Basics", avg_accuracy: 80, completed_by: 100 },
      { lesson_name: "Leaves" },
    ],
    total_pages: 1,
  });
});

const idris = { user_id: 12, institution_id: 1, prole: 0 };

test("a learner reads what was learned", async () => {
  expect(await ask("learner_stats_global", period)).toEqual({
    stats: { lessons_completed: 1, time_spent_in_seconds: null },
    avg_accuracy: 65,
    assignments: [],
    assignments_total: [],
  });
  const { report } = await ask("learner_stats_classwise", inClass);
  expect(report).toEqual([
    { lessons_completed: 1, lessons_avg_accuracy: 65 },
    { assignment_accuracy: null, late_submissions: null, total_assignments: 0 },
  ]);
  expect((await ask("learner_stats_summary", inClass)).weakness).toMatchObject([
    { lesson_name: "Leaves" },
    { lesson_name: "Cells" },
  ]);
  expect((await ask("learner_lesson_stats", SCIENCE)).report).toEqual([
    { lessons_avg_accuracy: 65, total_lessons: 3, lessons_completed: 1 },
  ]);
});

test("the last half minute of a period belongs to the whole, and not to the class", async () => {
  const untilYesterday = { ...inClass, end_date: day(-1) };
  const completed = {
    whole: (await ask("learner_stats_global", untilYesterday, idris)).stats.lessons_completed,
    inClass: (await ask("learner_stats_classwise", untilYesterday, idris)).report[0]
      .lessons_completed,
  };
  expect(completed).toEqual({ whole: 3, inClass: 2 });
  // A lesson without a score is not among those that count for the certificate.
  expect((await ask("learner_lesson_stats", SCIENCE, idris)).report[0].lessons_completed).toBe(2);
});

test("what was learnt while the clock was ahead is there at once", async () => {
  const tomorrow = { attempted_on: at(1), completed_on: at(1) };
  await put("users_lessons", progress(11, 3, tomorrow));
  const { result } = await ask("lessons_report", {
    ...period,
    class_id: 0,
    is_completed: 0,
    page: 1,
  });
  expect(result[0]).toMatchObject({ lesson_name: "Food chains" });
  expect((await ask("learner_stats_global", period)).stats.lessons_completed).toBe(2);
});

test("the report of lessons begins with the last one", async () => {
  const report = async (fields: object) =>
    (
      await ask("lessons_report", { ...period, class_id: 0, is_completed: 0, page: 1, ...fields })
    ).result.map(({ lesson_name }: { lesson_name: string }) => lesson_name);
  await put("users_lessons", progress(11, 3, { completion_type: 1, attempted_on: null }));
  expect(await report({ start_date: "", end_date: "" })).toEqual([
    "Cells",
    "Leaves",
    "Food chains",
  ]);
  expect(await report({ is_completed: 1, end_date: day(-2) })).toEqual(["Leaves"]);
  expect(await report({ class_id: 502 })).toEqual([]);
});
