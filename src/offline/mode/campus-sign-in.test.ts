import { beforeEach, expect, test, vi } from "vitest";
import { navigate } from "../../core/router";
import { API_SERVICE } from "../../core/server/service";
import { setUserStore, updateOfflineStore } from "../../core/stores";
import { dbConn } from "../database/connection";
import { useDevice } from "../database/device.fixture";
import { handleSync } from "./campus-sign-in";

vi.mock("../../core/router", async () => {
  const { writable } = await import("svelte/store");
  return { path: writable("/login"), navigate: vi.fn() };
});

const admin = { user_id: 1, institution_id: 9, active_role: "campusadmin" };

beforeEach(async () => {
  vi.clearAllMocks();
  vi.stubGlobal("document", { body: { classList: { add() {} } } });
  useDevice();
  const user = "(1, 'laila', 'digest', 'laila@school.test', 9)";
  await dbConn.write(
    `INSERT INTO users (id, username, pwd, email, institution_id) VALUES ${user};`,
  );
  setUserStore(admin);
  updateOfflineStore({ online_last_sync_structure_date: "" });
});

test("a campus that is here opens without a line, also when the browser has forgotten its date", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const request = vi.spyOn(API_SERVICE, "request").mockRejectedValue(new Error("lost"));
  await handleSync(admin);
  expect(navigate, "Its download was cut off.").not.toHaveBeenCalled();
  expect(request).toHaveBeenCalledOnce();

  const date = "('campusstructure-9-1', '2026-11-01 08:00:00')";
  await dbConn.write(`INSERT INTO last_sync_dates (title, date) VALUES ${date};`);
  await handleSync(admin);
  expect(navigate).toHaveBeenCalledWith("/campus-admin/classes");
  expect(request).toHaveBeenCalledOnce();
});
