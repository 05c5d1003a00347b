import type { Database } from "@sqlite.org/sqlite-wasm";
import { beforeEach, expect, test, vi } from "vitest";
import { host, useHost } from "../../core/host/host";
import { API_SERVICE } from "../../core/server/service";
import { setUserStore } from "../../core/stores";
import { dbConn } from "../database/connection";
import { useDevice } from "../database/device.fixture";
import { getLastSyncDateFromDB } from "../stored-users";
import {
  downloadStructureForCampusAdmin,
  knowsPlace,
  type SchoolStructure,
} from "./school-structure";

const request = vi.spyOn(API_SERVICE, "request");
const learner = { user_id: 1, institution_id: 7, active_role: "learner" };
let database: Database;

const all = (sql: string) => database.selectArrays(sql);
const asked = () => request.mock.lastCall![0];

function bring(data: SchoolStructure) {
  request.mockResolvedValueOnce({ error_code: 0, data });
  return downloadStructureForCampusAdmin(learner);
}

const room = { id: 1, cms_course_id: 71, is_active: 1, is_deleted: 0 };
const lesson = (id: number, cms_course_id = 71) => ({ id, cms_course_id, lesson_guid: `l${id}` });

beforeEach(() => {
  vi.useFakeTimers({ now: new Date("2026-05-01T10:00:00Z"), toFake: ["Date"] });
  request.mockReset();
  database = useDevice();
  useHost({ ...host, followsConnection: true });
  setUserStore(learner);
});

test("each step asks for what has changed since two hours before the last that succeeded", async () => {
  await bring({ classes: [room] });
  expect(asked()).toMatchObject({
    api: "offline/learner/structure",
    params: { updated_on: "2020-01-01 00:00:00" },
  });
  const mark = ["campusstructure-7-1", "2026-05-01 08:00:00"];
  expect(all("SELECT title, date FROM last_sync_dates")).toEqual([mark]);

  vi.setSystemTime("2026-05-02T10:00:00Z");
  request.mockResolvedValueOnce({ error_code: -1, data: { classes: [{ ...room, id: 2 }] } });
  await expect(downloadStructureForCampusAdmin(learner)).rejects.toThrow("refused");
  expect(asked().params.updated_on).toBe(mark[1]);
  expect(all("SELECT title, date FROM last_sync_dates")).toEqual([mark]);
  expect(all("SELECT id FROM classes")).toEqual([[1]]);
});

test("after a time with a clock that was ahead nothing is missed that changes at the school", async () => {
  vi.setSystemTime("2026-05-03T10:00:00Z");
  await bring({});
  vi.setSystemTime("2026-05-02T10:00:00Z");
  await bring({});
  expect(asked().params.updated_on).toBe("2020-01-01 00:00:00");
});

test("a device's data is as new as the last that anybody has fetched", async () => {
  await dbConn.write(
    "INSERT INTO last_sync_dates VALUES ('campusstructure-7-3', '2026-03-01 08:00:00');",
  );
  await bring({});
  expect(await getLastSyncDateFromDB()).toBe("2026-05-01 08:00:00");
});

test("a device keeps no password's digest of people who cannot sign in on it", async () => {
  useHost({ ...host, refusals: { admin: "invalid_username_password" } });
  const person = (id: number, active_role: string) => {
    return { id, active_role, username: `u${id}`, email: "", pwd: "digest" };
  };
  await dbConn.write(
    `INSERT INTO users (id, active_role, username, email, pwd) VALUES (1, 'Admin', 'u', '', 'old');`,
  );
  await bring({ users: [person(2, "admin"), person(3, "learner"), person(4, "campusadmin")] });
  expect(all("SELECT id, pwd FROM users ORDER BY id")).toEqual([
    [1, ""],
    [2, ""],
    [3, "digest"],
    [4, "digest"],
  ]);
});

test("a course's lessons and a person's classes come anew, and what has ended goes", async () => {
  const place = { id: 1, class_id: 1, user_id: 1 };
  await bring({
    classes: [room, { ...room, id: 2, cms_course_id: 72 }],
    users_classes: [place, { id: 2, class_id: 2, user_id: 1 }, { id: 3, class_id: 1, user_id: 5 }],
    courses_lessons: [lesson(1), lesson(2), lesson(3, 72)],
  });
  await bring({
    classes: [{ ...room, id: 2, cms_course_id: 72, is_active: 0 }],
    users_changes: [{ id: 1 }],
    users_classes: [place],
    courses_lessons: [lesson(2), lesson(4)],
  });
  expect(all("SELECT id FROM courses_lessons ORDER BY id")).toEqual([[2], [4]]);
  expect(all("SELECT id FROM users_classes ORDER BY id")).toEqual([[1], [3]]);
  expect([await knowsPlace(1, 1), await knowsPlace(1, 2)]).toEqual([true, false]);
});

test("the school's figures take the place of the device's own, and none gets lost", async () => {
  await dbConn.write("INSERT INTO users_content (id, user_id, is_local_entry) VALUES (5, 1, 1);");
  await bring({
    users_content: [{ id: 5, user_id: 1, completion: 100 }],
    users_content_attempts: [1, 2].map((id) => ({ id, user_id: 1, sync_guid: null })),
  });
  expect(all("SELECT completion, is_local_entry FROM users_content")).toEqual([[100, 0]]);
  expect(all("SELECT id, is_synced FROM users_content_attempts")).toEqual([
    [1, 1],
    [2, 1],
  ]);
});
