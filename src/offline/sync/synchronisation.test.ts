import { beforeEach, expect, test, vi } from "vitest";
import { EnumDownloadStatus } from "../../core/enums";
import { host, useHost } from "../../core/host/host";
import { API_SERVICE } from "../../core/server/service";
import { downloadsStore, setUserStore } from "../../core/stores";
import { showToast } from "../../core/toast";
import { dbConn } from "../database/connection";
import { useDevice } from "../database/device.fixture";
import { syncContentService } from "./synchronisation";

vi.mock("../../core/server/connectivity", () => ({ checkInternet: async () => true }));
vi.mock("../../core/toast", () => ({ showToast: vi.fn(), hushToasts() {} }));
vi.stubGlobal("navigator", { onLine: true });
vi.mock("../engine/players", () => ({ downloadPlayers: async () => {} }));

const request = vi.spyOn(API_SERVICE, "request");
const download = (content_ids: number[], ...content_types: string[]) => ({
  id: content_ids.join(),
  status: EnumDownloadStatus.COMPLETED,
  courses: [{ course_id: 71, content_ids, content_types }],
});

beforeEach(() => {
  vi.stubGlobal("document", new EventTarget());
  useDevice({ availableStorageBytes: async () => -1 });
  request.mockReset().mockResolvedValue({ error_code: 0, data: {} });
});

// The row of the course knows the last choice, and one date for everybody.
test.each([
  {
    role: "learner",
    row: { ids: "13", types: "" },
    own: [download([11, 12]), download([13])],
    sisters: [download([12, 27])],
    asked: { content_ids: "13,11,12,27", content_types: "" },
  },
  {
    role: "campusadmin",
    row: { ids: "", types: "game" },
    own: [download([], "video"), download([], "game")],
    sisters: [],
    asked: { content_ids: "", content_types: "game,video" },
  },
])("a $role's synchronisation asks for all that is here", async (person) => {
  const { role, row, own, sisters, asked } = person;
  setUserStore({ user_id: 1, active_role: role });
  downloadsStore.set(own);
  await dbConn.write(
    `INSERT INTO courses (cms_course_id) VALUES (71);
     INSERT INTO classes (id, cms_course_id, is_active) VALUES (501, 71, 1);
     INSERT INTO content_download VALUES (71, @types, @ids, '2026-05-01 08:00:00');
     INSERT INTO local_store (id, json_data) VALUES ('2', @sisters);`,
    { ...row, sisters: JSON.stringify(sisters) },
  );
  await syncContentService();
  expect(request.mock.lastCall![0].params).toMatchObject({ cms_course_ids: "71", ...asked });
});

test("results that were sent before the app ended count all the same", async () => {
  useHost({ ...host, followsConnection: true });
  setUserStore({ user_id: 1, active_role: "learner" });
  await dbConn.write("INSERT INTO users_content_attempts (user_id, is_synced) VALUES (1, 1);");
  await syncContentService();
  expect(request.mock.calls.map(([{ api }]) => api)).toContain("user/syncup/process");
});

test("what was learnt stays in sight until the school's own figures have come", async () => {
  useHost({ ...host, followsConnection: true });
  setUserStore({ user_id: 1, active_role: "learner" });
  await dbConn.write(
    `INSERT INTO users_content_attempts (user_id, sync_guid) VALUES (1, 'a');
     INSERT INTO users_content (id, user_id, is_local_entry) VALUES (-1, 1, 1);`,
  );
  const figures = () => dbConn.query("SELECT id FROM users_content;");
  request.mockImplementation(async ({ api }) => {
    if (api === "offline/learner/structure") throw new Error("The line broke.");
    return { error_code: 0, data: {} };
  });
  await expect(syncContentService()).rejects.toThrow("The line broke.");
  expect(await figures()).toHaveLength(1);
  request.mockResolvedValue({ error_code: 0, data: {} });
  await syncContentService();
  expect(await figures()).toEqual([]);
});

test("whoever takes over the phone on a slow line has a synchronisation of their own, and its messages", async () => {
  useHost({ ...host, followsConnection: true });
  setUserStore({ user_id: 1, active_role: "learner" });
  await dbConn.write("INSERT INTO users_content_attempts (user_id, sync_guid) VALUES (1, 'a');");
  let arrive = () => {};
  request.mockImplementationOnce(
    () => new Promise((resolve) => (arrive = () => resolve({ error_code: 0, data: {} }))),
  );
  const first = syncContentService(true);
  await vi.waitFor(() => expect(request).toHaveBeenCalled());
  setUserStore({ user_id: 2, active_role: "learner" });
  const second = syncContentService();
  arrive();
  await Promise.all([first, second]);
  expect(showToast).not.toHaveBeenCalled();
  const asked = request.mock.calls.map(([{ api }]) => api);
  expect(asked).not.toContain("user/syncup/process");
  expect(asked).toContain("offline/learner/structure");
});
