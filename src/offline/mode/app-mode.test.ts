import { get } from "svelte/store";
import "../../texts/english.fixture";
import { beforeEach, expect, test, vi } from "vitest";
import { type Device, host, useHost } from "../../core/host/host";
import { deviceAnswers, letDeviceAnswer } from "../../core/server/offline";
import { downloadsStore } from "../../core/stores";
import { handleMobileApp } from "./app-mode";

const { navigate, checkInternet, showToast, sendWaitingResults } = vi.hoisted(() => ({
  sendWaitingResults: vi.fn(async () => {}),
  navigate: vi.fn(),
  checkInternet: vi.fn(),
  showToast: vi.fn(),
}));
vi.mock("../../core/router", () => ({ navigate }));
vi.mock("../../core/server/connectivity", () => ({ checkInternet }));
vi.mock("../../core/toast", () => ({ showToast }));
vi.mock("../kept-downloads", () => ({ getDownloadsFromDB: async () => {} }));
vi.mock("../device-data", () => ({ deviceData: { sendWaitingResults } }));

beforeEach(() => vi.clearAllMocks());

const downloaded = [{ id: 1, courses: [], status: 4 }];
const paused = [{ id: 1, courses: [], status: 2 }];

const browser = host;
const phone = { ...browser, device: {} as Device };

test.each([
  { is: "online", user: {}, downloads: [], goes: "/learner/dashboard", offline: false },
  {
    is: "online with an unfinished profile",
    user: { profile_completion_step: 2 },
    downloads: [],
    goes: "/signup/info",
    offline: false,
  },
  {
    is: "online at step 2 with a grade",
    user: { profile_completion_step: 2, metadata: "{}" },
    downloads: [],
    goes: "/learner/dashboard",
    offline: false,
  },
  {
    is: "offline with lessons",
    user: {},
    downloads: downloaded,
    goes: "/learner/dashboard",
    offline: true,
  },
  { is: "offline without lessons", user: {}, downloads: paused, goes: undefined, offline: false },
  {
    is: "in a browser, which keeps no lessons,",
    user: {},
    downloads: [],
    goes: "/learner/dashboard",
    offline: false,
  },
])("a learner who is $is goes to $goes", async ({ is, user, downloads, goes, offline }) => {
  useHost(is.startsWith("in a browser") ? browser : phone);
  letDeviceAnswer(false);
  checkInternet.mockResolvedValue(is.startsWith("online"));
  downloadsStore.set(downloads);
  await handleMobileApp({ ...user, active_role: "learner" });
  expect(navigate.mock.lastCall?.[0]).toBe(goes);
  expect(get(deviceAnswers)).toBe(offline);
  expect(showToast).toHaveBeenCalledTimes(goes ? 0 : 1);
});

test.each([true, false])(
  "at a school's computer learners find its lessons, and leave the class's results to the staff: %s",
  async (isConnected) => {
    useHost({ ...phone, shell: { send() {}, listen: () => () => {} } });
    checkInternet.mockResolvedValue(isConnected);
    downloadsStore.set([]);
    await handleMobileApp({ active_role: "learner" });
    expect(navigate.mock.lastCall?.[0]).toBe("/learner/dashboard");
    expect(get(deviceAnswers)).toBe(!isConnected);
    expect(sendWaitingResults).not.toHaveBeenCalled();
  },
);
