import type { Database } from "@sqlite.org/sqlite-wasm";
import { beforeEach, expect, test, vi } from "vitest";
import { API_SERVICE } from "../../core/server/service";
import { setUserStore } from "../../core/stores";
import { useDevice } from "../database/device.fixture";
import { dbConn } from "../database/connection";
import {
  dropReckonedFigures,
  isProcessingDue,
  isResultWaiting,
  processSync,
  syncUp,
} from "./results";

const request = vi.spyOn(API_SERVICE, "request");
const learner = { user_id: 1, active_role: "learner" };
let database: Database;

const add = (guid: string) =>
  dbConn.write(
    `INSERT INTO users_content_attempts (sync_guid, user_id, is_processed, accuracy)
     VALUES (@guid, 1, 0, 'null');`,
    { guid },
  );
const guids = (condition: string) =>
  database.selectValues(`SELECT sync_guid FROM users_content_attempts WHERE ${condition}`);
const sent = () =>
  (request.mock.lastCall![0].params.json_data as { data: Record<string, unknown>[] }).data;

beforeEach(async () => {
  request.mockReset();
  setUserStore(learner);
  database = useDevice();
  await add("a");
  await add("b");
});

test("results go in their order, and a refused one goes again unchanged", async () => {
  request.mockResolvedValueOnce({ error_code: -1, data: {} });
  await expect(syncUp()).rejects.toThrow("refused");
  const first = sent();
  expect(first).toMatchObject([
    { rowid: 1, id: null, sync_guid: "a", accuracy: null, is_processed: 0, is_synced: 0 },
    { rowid: 2, sync_guid: "b" },
  ]);

  // What is done while the server answers begins another attempt.
  request.mockImplementationOnce(async () => {
    expect(guids("is_synced = 0 AND is_processed = 0")).toEqual([]);
    await add("c");
    return { error_code: 0, data: {} };
  });
  expect(await syncUp()).toBe(true);
  expect(sent()).toEqual(first);
  expect(guids("is_synced = 0")).toEqual(["c"]);
});

test("a program that ended before the server was to process the results makes up for it", async () => {
  request.mockResolvedValue({ error_code: 0, data: {} });
  expect(await isProcessingDue(learner)).toBe(false);
  await syncUp();
  expect(await syncUp()).toBe(false);
  expect(await isProcessingDue(learner)).toBe(true);

  await processSync({ active_role: "teacher" });
  expect(request).toHaveBeenCalledTimes(1);
  request.mockResolvedValueOnce({ error_code: -1, data: {} });
  await expect(processSync(learner)).rejects.toThrow("refused");
  expect(await isProcessingDue(learner)).toBe(true);
  await processSync(learner);
  expect(await isResultWaiting(learner)).toBe(false);
});

test("of a shared phone's results and progress a learner's sign-in touches only their own", async () => {
  request.mockResolvedValue({ error_code: 0, data: {} });
  const sister = { ...learner, user_id: 2 };
  await dbConn.write(
    `INSERT INTO users_content_attempts (sync_guid, user_id) VALUES ('c', 2);
     INSERT INTO users_content (id, user_id, is_local_entry) VALUES (1, 1, 1), (2, 1, 0), (3, 2, 1);
     INSERT INTO users_lessons (id, user_id, is_local_entry) VALUES (1, 1, 1), (3, 2, 1);`,
  );
  expect(await isResultWaiting(learner)).toBe(true);
  const figures = () => database.selectValues("SELECT id FROM users_content");
  await dropReckonedFigures(learner);
  expect(figures()).toEqual([1, 2, 3]);
  await syncUp();
  expect(sent().map(({ sync_guid }) => sync_guid)).toEqual(["a", "b"]);
  await processSync(learner);
  await dropReckonedFigures(learner);
  expect(figures()).toEqual([2, 3]);
  expect(database.selectValues("SELECT id FROM users_lessons")).toEqual([3]);
  expect(await isResultWaiting(learner)).toBe(false);

  // Hers wait for herself, or for the school's staff.
  expect(await isResultWaiting(sister)).toBe(true);
  setUserStore({ user_id: 9, active_role: "campusadmin" });
  await syncUp();
  expect(sent().map(({ sync_guid }) => sync_guid)).toEqual(["c"]);
});
