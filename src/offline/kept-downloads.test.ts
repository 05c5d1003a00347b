import type { Database } from "@sqlite.org/sqlite-wasm";
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { EnumDownloadStatus } from "../core/enums";
import type { DownloadRecord } from "../core/records";
import { downloadsStore, routerStore, setUserStore } from "../core/stores";
import { useDevice } from "./database/device.fixture";
import { getDownloadsFromDB, keepDownloads, setLocalStoreData } from "./kept-downloads";

const { START, PAUSE, IN_PROGRESS, COMPLETED } = EnumDownloadStatus;
const record = (id: number, status: number, fields = {}): DownloadRecord => ({
  id,
  status,
  courses: [{ course_id: 71, content_types: [], content_ids: [], subject: 501 }],
  ...fields,
});
const ofLearner = record(2, COMPLETED, {
  courses: [{ course_id: 71, content_types: [], content_ids: [3100], subject: 501, grade: "" }],
});
let database: Database;
const kept = () =>
  JSON.parse(String(database.selectValue("SELECT json_data FROM local_store WHERE id = '1'")));

beforeEach(() => {
  database = useDevice();
  routerStore.set({});
  downloadsStore.set([]);
  setUserStore({ user_id: 1, active_role: "learner" });
});

test("a download that an earlier run left waits for its user, who is asked", async () => {
  await setLocalStoreData(1, JSON.stringify([record(1, COMPLETED), record(2, IN_PROGRESS)]));
  downloadsStore.set([record(2, IN_PROGRESS, { progress: 40, total: 100, percentage: 40 })]);
  expect(await getDownloadsFromDB()).toMatchObject([
    { status: COMPLETED },
    { status: PAUSE, progress: 40, total: 100, percentage: 40 },
  ]);
  expect(get(routerStore)).toEqual({
    isShowResumePopup: true,
    downloadId: 2,
    resumeDownloadclassId: 501,
  });
});

test.each([
  ["learner", []],
  ["campusadmin", [record(1, COMPLETED)]],
  ["teacher", [record(1, COMPLETED), ofLearner]],
])("a %s without a list of their own is left with %j", async (active_role, left) => {
  downloadsStore.set([record(1, COMPLETED), ofLearner]);
  setUserStore({ user_id: 2, active_role });
  await getDownloadsFromDB();
  expect(get(downloadsStore)).toEqual(left);
});

test("of a running download its start, its size and its end are kept", async () => {
  await getDownloadsFromDB();
  const stop = keepDownloads();
  downloadsStore.set([record(1, START)]);
  await vi.waitFor(() => expect(kept()[0].status).toBe(START));
  const writes = database.changes(true);
  for (const progress of [1, 2, 3])
    downloadsStore.set([record(1, IN_PROGRESS, { progress, total: 9 })]);
  await vi.waitFor(() => expect(kept()[0].total).toBe(9));
  downloadsStore.set([record(1, PAUSE)]);
  await vi.waitFor(() => expect(kept()[0].status).toBe(PAUSE));
  expect(database.changes(true)).toBe(writes + 2);
  stop();
});

test("a list that comes after its owner has left is not that of the next person", async () => {
  await setLocalStoreData(1, JSON.stringify([record(1, COMPLETED)]));
  const late = getDownloadsFromDB();
  setUserStore({ user_id: 2, active_role: "learner" });
  await late;
  expect(get(downloadsStore)).toEqual([]);
});

test("nobody's list is written over by the one before", async () => {
  const stop = keepDownloads();
  await setLocalStoreData(2, JSON.stringify([record(2, COMPLETED)]));
  await vi.waitFor(() => expect(get(downloadsStore)).toEqual([]));
  downloadsStore.set([record(1, IN_PROGRESS)]);
  setUserStore({});
  setUserStore({ user_id: 2, active_role: "learner" });
  downloadsStore.set([record(1, COMPLETED)]);
  await vi.waitFor(() => expect(get(downloadsStore)).toEqual([record(2, COMPLETED)]));
  stop();
});
