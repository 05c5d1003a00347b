/*
 * Runs saveContentAttempt against a school database opened anew for each test, and reads the
 * resulting rows back with plain SQL. One saved result travels through three tables: it becomes an
 * attempt, changes the figures of its module, and those are rolled up into the lesson. The tests
 * change course rules or stored rows directly in SQL between saves, so the order of those
 * statements and the saves decides what is being proved. Lost replies, rows from the server and
 * refused saves are covered as well.
 */
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { offlineStore } from "../../core/stores";
import { dbConn } from "../database/connection";
import { saveContentAttempt } from "./attempts";
import { ask, farid, openSchool, put, SCIENCE, zarmina } from "./school.fixture";

let database: Awaited<ReturnType<typeof openSchool>>;
beforeEach(async () => void (database = await openSchool()));

const rows = (sql: string) => database.selectObjects(sql);
/**
 * Carries no course, so each save looks the course up again and sees what a test has just changed
 * in the table.
 */
const context = { ...SCIENCE, lesson_guid: "71-1" };
const TEST = "1111";
const GAME = "2112";

/**
 * With four questions by default, each right answer is worth 25 percent. The 12.6 seconds show the
 * rounding to 13, and an id other than TEST is saved as a crossword.
 */
function finish(content_id: string, correct: number, total = 4, person: object = zarmina) {
  const result = {
    TotalQuestions: total,
    CorrectQuestions: correct,
    TimeSpentInSeconds: 12.6,
    QuestionsData: [{ id: 5 }],
  };
  const type = content_id === TEST ? "assessment" : "crossword";
  return saveContentAttempt(result, content_id, person, context, type);
}
const lesson = () =>
  rows(
    "SELECT completion, completion_type AS type, is_trackable_attempted AS is_scored, avg_accuracy AS average FROM users_lessons",
  )[0];
const module = (id: string) => rows(`SELECT * FROM users_content WHERE cms_content_id = ${id}`)[0];

test("a result is kept for the synchronisation, and counts in its module", async () => {
  // 3 of 5 is 60 percent, short of the pass mark, so the attempt is stored as failed (3) with
  // completion 0.
  expect(await finish(TEST, 3, 5)).toBe(true);
  expect(rows("SELECT * FROM users_content_attempts")[0]).toMatchObject({
    id: null,
    cms_content_id: 1111,
    accuracy: 60,
    time_spent_in_seconds: 13,
    json_data: '[{"id":5}]',
    content_status: 3,
    completion: 0,
    is_synced: 0,
    sync_guid: expect.stringMatching(/^[\da-f-]{36}$/),
  });
  // The running average is (60 * 1 + 80) / 2 = 70, while the questions add up to 5 + 5 and 3 + 4.
  // This attempt passes, which turns the module from failed to completed (2).
  await finish(TEST, 4, 5);
  expect(module(TEST)).toMatchObject({
    avg_accuracy: 70,
    attempts: 2,
    last_accuracy: 80,
    total_questions: 10,
    correct_questions: 7,
    content_status: 2,
  });
  expect(get(offlineStore).offlineModuleStatusUpdateContentId).toBe(TEST);
  // No questions at all count as 0 percent instead of dividing by zero, and a completed module
  // stays completed after a worse attempt.
  await finish(TEST, 0, 0);
  expect(module(TEST)).toMatchObject({ last_accuracy: 0, content_status: 2 });
});

test("a result whose reply got lost is stored again, and counts once", async () => {
  // Only setTimeout is faked, so that the wait before the second try can be skipped while
  // everything else runs in real time.
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  vi.spyOn(console, "error").mockImplementation(() => {});
  const { write } = dbConn;
  // The first write does reach the database and fails only afterwards. The repeated script then
  // finds its own sync_guid among the attempts and leaves the module's figures alone.
  vi.spyOn(dbConn, "write").mockImplementationOnce(async (script) => {
    await write(script);
    throw new Error("Failed to fetch");
  });
  const isStored = finish(TEST, 3);
  await vi.advanceTimersByTimeAsync(5000);
  expect(await isStored).toBe(true);
  vi.useRealTimers();
  await finish(TEST, 1);
  // 75 and 25 percent average to 50 over two attempts. Had the repeated write counted, there would
  // be 3 attempts and 12 questions.
  expect(module(TEST)).toMatchObject({ attempts: 2, avg_accuracy: 50, total_questions: 8 });
  expect(rows("SELECT accuracy FROM users_content_attempts")).toHaveLength(2);
});

// What each rule of a course makes of the lesson's video, test and game.
test.each([
  { rule: 0, test: 3, type: 2, completion: 100, is_scored: 1 },
  { rule: 0, test: 2, type: 3, completion: 0, is_scored: 1 },
  { rule: 0, game: 0, type: 1, completion: 33, is_scored: 0 },
  { rule: 1, test: 4, type: 1, completion: 33, is_scored: 0 },
  { rule: 1, game: 2, type: 3, completion: 0, is_scored: 1 },
  { rule: 2, test: 4, type: 2, completion: 100, is_scored: 1 },
  { rule: 3, test: 4, type: 1, completion: 33, is_scored: 1 },
  { rule: 3, test: 4, game: 0, type: 3, completion: 33, is_scored: 1 },
  { rule: 3, test: 4, game: 3, type: 2, completion: 100, is_scored: 1 },
  { rule: 4, test: 4, game: 3, type: 1, completion: 67, is_scored: 0 },
])("the rule $rule with $test right in the test and $game in the game", async (row) => {
  // Must come before the first result, because the rule is read from the course while saving.
  database.exec(`UPDATE courses SET completion_type = ${row.rule}`);
  if (row.test !== undefined) await finish(TEST, row.test);
  if (row.game !== undefined) await finish(GAME, row.game);
  const { completion, type, is_scored } = lesson();
  // The lesson has three modules, so one done is 33.33 percent and two are 66.67, hence the
  // rounding. A game with 0 right still counts as done under rule 0, which does not judge games.
  expect({ completion: Math.round(Number(completion)), type, is_scored }).toEqual({
    completion: row.completion,
    type: row.type,
    is_scored: row.is_scored,
  });
});

test("a lesson without games is completed by its first result where either kind counts", async () => {
  database.exec(
    "UPDATE courses SET completion_type = 2; DELETE FROM lessons_content WHERE cms_content_id = 2112",
  );
  // The test itself fails with 0 percent, but zero of zero games are done, and that satisfies the
  // rule.
  await finish(TEST, 0);
  expect(lesson()).toMatchObject({ type: 2, completion: 100 });
});

test("a completed lesson keeps its first day; its average goes over all attempts", async () => {
  await finish(TEST, 4);
  // An old date makes it visible if a later result were to write the current time over it.
  database.exec("UPDATE users_lessons SET completed_on = '2026-01-05 10:00:00'");
  await finish(TEST, 2);
  await finish(GAME, 0);
  // The test averages 75 over two attempts and the game 0 over one: (75 * 2 + 0 * 1) / 3 = 50.
  expect(lesson()).toEqual({ completion: 100, type: 2, is_scored: 1, average: 50 });
  expect(rows("SELECT completed_on FROM users_lessons")).toEqual([
    { completed_on: "2026-01-05 10:00:00" },
  ]);
});

test("the server's row that came meanwhile counts, and is brought up to date", async () => {
  await finish(TEST, 0);
  const server = {
    institution_id: 1,
    user_id: 11,
    class_id: 501,
    cms_course_id: 71,
    lesson_guid: "71-1",
  };
  // A second row for the same learner and lesson, already complete, next to the one that the
  // failed test has just made.
  await put("users_lessons", {
    id: 9,
    ...server,
    completion: 100,
    completion_type: 2,
    avg_accuracy: null,
    is_trackable_attempted: 0,
    completed_on: null,
  });
  await finish(GAME, 4);
  // Both rows get the average of 0 and 100. The local row takes completion 100 from the server's
  // row, yet its own type stays failed (3), since only the completion looks at what was reached
  // before.
  expect(rows("SELECT completion, completion_type, avg_accuracy FROM users_lessons")).toEqual([
    { completion: 100, completion_type: 3, avg_accuracy: 50 },
    { completion: 100, completion_type: 2, avg_accuracy: 50 },
  ]);
  // Two progress rows for one lesson must not make that lesson appear twice in the answer.
  expect(await ask("course_lessons", SCIENCE)).toHaveLength(3);
});

test("teachers have no results, and without its course a class has none either", async () => {
  // Someone who is no learner is turned away before the course is even looked up; a learner's save
  // rejects when that lookup finds nothing. Neither leaves an attempt behind.
  expect(await finish(TEST, 4, 4, farid)).toBeUndefined();
  database.exec("DELETE FROM courses");
  await expect(finish(TEST, 4)).rejects.toThrow();
  expect(rows("SELECT * FROM users_content_attempts")).toEqual([]);
});
