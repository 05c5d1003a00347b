import { get } from "svelte/store";
import { expect, test, vi } from "vitest";
import { setUserStore, userStore } from "../../core/stores";
import { dbConn } from "../database/connection";
import { useDevice } from "../database/device.fixture";
import { initializeApp } from "./device-start";

vi.mock("../../core/router", async () => {
  const { writable } = await import("svelte/store");
  return { path: writable("/learner/dashboard"), navigate: vi.fn() };
});

test("whoever has left a school's computer stays away after a run that was cut off", async () => {
  vi.stubGlobal("location", new URL("http://school.test/"));
  useDevice();
  const learner = (user_id: number) => ({ user_id, active_role: "learner", auth_token: "known" });
  setUserStore(learner(1));
  const end = await initializeApp();
  setUserStore(learner(2));
  const last = "SELECT 1 FROM local_store WHERE json_data = '2';";
  await expect.poll(() => dbConn.query(last)).toHaveLength(1);
  end();

  // The browser's own storage has not been written since.
  setUserStore(learner(1));
  (await initializeApp())();
  expect(get(userStore)).toEqual({});
});
