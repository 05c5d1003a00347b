import { get } from "svelte/store";
import { expect, test, vi } from "vitest";
import { offlineStore } from "../../core/stores";
import { findServer } from "./shell-line";

const { checkInternet, onceAnsweredAgain } = vi.hoisted(() => ({
  checkInternet: vi.fn(),
  onceAnsweredAgain: vi.fn(),
}));
vi.mock("../../core/server/connectivity", () => ({ checkInternet, onceAnsweredAgain }));

test("a shell's data answers from the moment no server is found until one is back", async () => {
  checkInternet.mockResolvedValue(false);
  await findServer();
  await findServer();
  expect(get(offlineStore).offline_mode).toBe(true);
  expect(onceAnsweredAgain).toHaveBeenCalledOnce();
  onceAnsweredAgain.mock.lastCall![0]();
  expect(get(offlineStore).offline_mode).toBe(false);
});
