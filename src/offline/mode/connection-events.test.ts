import "../../texts/english.fixture";
import { get, writable } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { EnumDownloadStatus } from "../../core/enums";
import { host, useHost } from "../../core/host/host";
import type { DownloadRecord } from "../../core/records";
import { noteServer } from "../../core/server/offline";
import {
  downloadsStore,
  internetStore,
  setUserStore,
  updateInternetStore,
} from "../../core/stores";
import { useDevice } from "../database/device.fixture";
import { changeLearnerAppMode, setEventListenersForMobileApp } from "./connection-events";

const { path, ...mocks } = vi.hoisted(() => ({
  path: { store: undefined as never as ReturnType<typeof writable<string>> },
  navigate: vi.fn(),
  showToast: vi.fn(),
  updateAppMode: vi.fn(),
  resumeDownload: vi.fn(),
  downloadStructureForCampusAdmin: vi.fn(),
}));
vi.mock("../../core/router", async () => {
  const { writable } = await import("svelte/store");
  path.store = writable("/learner/dashboard");
  return { path: path.store, navigate: mocks.navigate };
});
vi.mock("../../core/toast", () => mocks);
vi.mock("../engine/download", () => mocks);
vi.mock("../sync/school-structure", () => mocks);
vi.mock("./sign-in-again", () => ({
  ...mocks,
  expectFirstSession: vi.fn(),
  openFirstPage: vi.fn(),
}));
const { navigate, showToast, updateAppMode, resumeDownload } = mocks;

const { CANCEL, START, PAUSE, IN_PROGRESS, COMPLETED } = EnumDownloadStatus;
const record = (id: number, status: number, progress = 0): DownloadRecord => ({
  id,
  status,
  progress,
  courses: [{ course_id: 71, content_types: [], content_ids: [] }],
});
const statuses = () => get(downloadsStore).map(({ status }) => status);

beforeEach(() => {
  vi.clearAllMocks();
  for (const mock of Object.values(mocks)) mock.mockResolvedValue(undefined);
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.stubGlobal("document", { querySelector: () => null });
  useDevice();
  useHost({ ...host, followsConnection: true });
  path.store.set("/learner/dashboard");
  setUserStore({ user_id: 1, active_role: "learner", auth_token: "known" });
  updateInternetStore({
    internetDisruptionPause: false,
    isStructureIntrupted: false,
  });
});

test.each([
  ["nothing", [], [], { internetDisruptionPause: false }],
  ["a first course without a file", [record(1, START)], [CANCEL], { isStructureIntrupted: true }],
  [
    "a first course that is coming",
    [record(1, IN_PROGRESS, 10)],
    [PAUSE],
    { internetDisruptionPause: true },
  ],
  [
    "a course, and one that is coming",
    [record(1, COMPLETED, 9), record(2, IN_PROGRESS, 10)],
    [COMPLETED, PAUSE],
    { internetDisruptionPause: true },
  ],
])("who has %s when the connection goes", async (_, downloads, left, state) => {
  downloadsStore.set(downloads);
  await changeLearnerAppMode(false);
  expect(statuses()).toEqual(left);
  expect(get(internetStore)).toMatchObject(state);
  const hasLessons = statuses().includes(COMPLETED);
  expect(updateAppMode).toHaveBeenCalledTimes(hasLessons ? 1 : 0);
  expect(showToast).toHaveBeenCalledTimes(hasLessons ? 1 : 0);
});

test("what the lost connection has paused goes on when it is back, after a new sign-in", async () => {
  downloadsStore.set([record(1, PAUSE, 10)]);
  updateInternetStore({ internetDisruptionPause: true });
  let signIn = () => {};
  updateAppMode.mockReturnValue(new Promise<void>((resolve) => (signIn = resolve)));
  void changeLearnerAppMode(true);
  await vi.waitFor(() => expect(updateAppMode).toHaveBeenCalledWith(false));
  expect(mocks.downloadStructureForCampusAdmin).not.toHaveBeenCalled();
  signIn();
  await vi.waitFor(() => expect(resumeDownload).toHaveBeenCalledWith(IN_PROGRESS, 1));
  await vi.waitFor(() => expect(get(internetStore).internetDisruptionPause).toBe(false));
});

test("what the user has paused waits for the user", async () => {
  downloadsStore.set([record(1, PAUSE, 10)]);
  await changeLearnerAppMode(true);
  expect(mocks.downloadStructureForCampusAdmin).toHaveBeenCalled();
  expect(resumeDownload).not.toHaveBeenCalled();
});

test("whoever signs up stays where they are, whatever the line does", () => {
  setUserStore({});
  path.store.set("/signup");
  vi.stubGlobal("addEventListener", vi.fn());
  vi.stubGlobal("removeEventListener", vi.fn());
  const end = setEventListenersForMobileApp();
  noteServer(false);
  noteServer(true);
  end();
  expect(navigate).not.toHaveBeenCalled();
  expect(updateAppMode).not.toHaveBeenCalled();
});
