/*
 * Checks sendBeforeDeletion against a device database with nothing to send, a refused sending, a
 * successful one and a database that gives no usable answer.
 */
import { expect, test, vi } from "vitest";
import { API_SERVICE } from "../core/server/service";
import { setUserStore } from "../core/stores";
import { useDevice } from "../offline/database/device.fixture";
import { dbConn } from "../offline/database/connection";
import { sendBeforeDeletion } from "./delete-all";

const request = vi.spyOn(API_SERVICE, "request");

test("before a device is emptied its results are sent, and it says how many the school lacks", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  setUserStore({ user_id: 9, active_role: "campusadmin", auth_token: "known" });
  useDevice();
  expect(await sendBeforeDeletion()).toBe(0);
  // With nothing unsent, the function returns before it looks for a session or sends.
  expect(request).not.toHaveBeenCalled();

  await dbConn.write(`INSERT INTO users_content_attempts (sync_guid, user_id)
    VALUES ('a', 1), ('b', 2);`);
  // A refusal leaves both results counted as unsent; the next success brings the count to 0.
  request.mockResolvedValueOnce({ error_code: -1, data: {} });
  expect(await sendBeforeDeletion()).toBe(2);
  request.mockResolvedValueOnce({ error_code: 0, data: {} });
  expect(await sendBeforeDeletion()).toBe(0);

  // A count that cannot be read must give undefined, not a reassuring 0.
  useDevice({ queryDatabase: async () => [] });
  expect(await sendBeforeDeletion()).toBeUndefined();
});
