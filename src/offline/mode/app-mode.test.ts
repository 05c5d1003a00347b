import { get, type Writable } from "svelte/store";
import "../../texts/english.fixture";
import { beforeEach, expect, test, vi } from "vitest";
import { type Device, host, useHost } from "../../core/host/host";
import { isAnsweredHere, noteData, noteServer } from "../../core/server/offline";
import { handleMobileApp } from "./app-mode";

const { navigate, path, showToast, sendWaitingResults } = vi.hoisted(() => ({
  sendWaitingResults: vi.fn(async () => {}),
  navigate: vi.fn(),
  path: { store: undefined as never as Writable<string> },
  showToast: vi.fn(),
}));
vi.mock("../../core/router", async () => {
  const { writable } = await import("svelte/store");
  path.store = writable("/login");
  return { path: path.store, navigate };
});
vi.mock("../../core/server/connectivity", () => ({
  checkInternet: vi.fn(),
  onceSendable: vi.fn(),
}));
vi.mock("../../core/toast", () => ({ showToast }));
vi.mock("./sign-in-again", () => ({ expectFirstSession: vi.fn() }));
vi.mock("../kept-downloads", () => ({ getDownloadsFromDB: async () => {} }));
vi.mock("../device-data", () => ({ deviceData: { sendWaitingResults } }));

beforeEach(() => {
  vi.clearAllMocks();
  path.store.set("/login");
});

const browser = host;
const phone = { ...browser, device: {} as Device };

test.each([
  { is: "online", user: {}, data: false, goes: "/learner/dashboard", offline: false },
  {
    is: "online with an unfinished profile",
    user: { profile_completion_step: 2 },
    data: false,
    goes: "/signup/info",
    offline: false,
  },
  {
    is: "online at step 2 with a grade",
    user: { profile_completion_step: 2, metadata: "{}" },
    data: false,
    goes: "/learner/dashboard",
    offline: false,
  },
  {
    is: "offline with lessons",
    user: {},
    data: true,
    goes: "/learner/dashboard",
    offline: true,
  },
  { is: "offline without lessons", user: {}, data: false, goes: undefined, offline: true },
  {
    is: "in a browser, which keeps no lessons,",
    user: {},
    data: false,
    goes: "/learner/dashboard",
    offline: false,
  },
])("a learner who is $is goes to $goes", async ({ is, user, data, goes, offline }) => {
  useHost(is.startsWith("in a browser") ? browser : phone);
  noteServer(!is.startsWith("offline"));
  noteData(data);
  await handleMobileApp({ ...user, active_role: "learner" });
  expect(navigate.mock.lastCall?.[0]).toBe(goes);
  expect(get(isAnsweredHere)).toBe(offline);
  expect(showToast).toHaveBeenCalledTimes(goes ? 0 : 1);
});

test.each([true, false])(
  "at a school's computer learners find its lessons, and leave the class's results to the staff: %s",
  async (isConnected) => {
    useHost({ ...phone, isShared: true, shell: { send() {}, listen: () => () => {} } });
    noteServer(isConnected);
    noteData(false);
    await handleMobileApp({ active_role: "learner" });
    expect(navigate.mock.lastCall?.[0]).toBe("/learner/dashboard");
    expect(get(isAnsweredHere)).toBe(!isConnected);
    expect(sendWaitingResults).not.toHaveBeenCalled();
  },
);

test("a learner who has gone on by then is not taken back to the dashboard", async () => {
  useHost(phone);
  noteServer(true);
  const signedIn = handleMobileApp({ active_role: "learner" });
  path.store.set("/learner/classes");
  await signedIn;
  expect(navigate).not.toHaveBeenCalled();
});
