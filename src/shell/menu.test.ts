import { beforeEach, expect, test, vi } from "vitest";
import { letDeviceAnswer } from "../core/server/answering.fixture";
import { host, useHost } from "../core/host/host";
import type { UserSession } from "../core/records";
import { nomenclatureStore, setUserStore } from "../core/stores";
import { configStore, type TenantConfig } from "../core/tenant";
import { arrangeBottomMenu } from "./bottom-menu";
import { canAccessCms, getMenuItems, withFeatures } from "./menu";

const edition = vi.hoisted(() => ({ isTollan: false }));

vi.mock("../core/settings", async (original) => ({
  ...(await original<object>()),
  get isTollan() {
    return edition.isTollan;
  },
}));
vi.mock("../core/language", async (original) => ({
  ...(await original<object>()),
  getLang: (key: string) => key,
}));

const browser = host;

type Situation = {
  user?: UserSession;
  tenant?: Partial<TenantConfig>;
  isOffline?: boolean;
  isRenamed?: boolean;
  isTollan?: boolean;
};

/** The menu as its user sees it, after somebody else has worked at the same device. */
function menuOf(role: string, situation: Situation) {
  const { user, tenant, isOffline = false, isRenamed = false, isTollan = false } = situation;
  setUserStore({ active_role: role, attendance_mode: 2, ...user });
  configStore.set({ config: [{ id: 1, ...tenant } as TenantConfig] });
  nomenclatureStore.set({ nomenclature: JSON.stringify({ is_custom_nomenclature: +isRenamed }) });
  useHost(browser);
  if (isOffline) letDeviceAnswer(true);
  edition.isTollan = isTollan;
  return withFeatures(getMenuItems(role), role, isRenamed);
}

const titles = (items: { title: string; isVisible: boolean }[]) =>
  items.flatMap(({ title, isVisible }) => (isVisible ? title : [])).join(" ");

beforeEach(() => {
  menuOf("principal", { user: { isB2CUser: 1, is_assignment_disabled: 1 }, isOffline: true });
});

const signsUp = { is_b2c_enabled: 1 } as const;

test.each<[string, Situation, string]>([
  ["learner", {}, "dashboard classes assignments performance"],
  ["learner", { isOffline: true }, "dashboard classes performance"],
  ["learner", { user: { is_assignment_disabled: 1 } }, "dashboard classes performance"],
  ["learner", { tenant: signsUp }, "dashboard subjects assignments performance"],
  ["learner", { tenant: signsUp, isOffline: true }, "dashboard subjects performance"],
  [
    "learner",
    { isTollan: true, tenant: signsUp },
    "dashboard classes assignments performance tollan_tests",
  ],
  ["teacher", {}, "Dashboard Classes Assignments Settings Attendance"],
  ["teacher", { user: { attendance_mode: 0 } }, "Dashboard Classes Assignments Settings"],
  ["teacher", { isOffline: true }, "Classes Settings"],
  ["teacher", { tenant: signsUp }, "dashboard subjects assignments"],
  ["campusadmin", {}, "Dashboard Classes Users"],
  ["campusadmin", { isOffline: true }, "Classes Users Lessons Downloads"],
  ["principal", { tenant: signsUp }, "dashboard my_students my_teachers settings"],
  ["principal", { user: { isB2CUser: 1 } }, "dashboard my_students settings"],
  ["principal", { isRenamed: true }, "dashboard my_teachers settings"],
  ["regionhead", {}, "dashboard my_schools settings"],
  ["nobody", {}, "dashboard classes assignments performance"],
])("a %s in the situation %j has %s", (role, situation, expected) => {
  expect(titles(menuOf(role, situation))).toBe(expected);
});

test.each<[string, Situation, boolean, string, string]>([
  ["learner", {}, false, "dashboard classes assignments performance", ""],
  [
    "learner",
    { isTollan: true },
    false,
    "dashboard classes assignments performance + more",
    "tollan_tests",
  ],
  ["teacher", {}, false, "Dashboard Classes Assignments Attendance", ""],
  ["teacher", { user: { is_assignment_disabled: 1 } }, false, "Dashboard Classes Attendance", ""],
  [
    "teacher",
    { user: { is_assignment_disabled: 1, attendance_mode: 0 } },
    true,
    "Dashboard Classes + authoring",
    "",
  ],
  ["teacher", {}, true, "Dashboard Classes Assignments + more", "Attendance"],
  ["campusadmin", {}, true, "Dashboard Classes Users + authoring", ""],
  ["campusadmin", { isOffline: true }, false, "Classes Users Lessons Downloads", ""],
])(
  "the bottom menu of a %s (%j, may author: %s) is %s",
  (role, situation, canAuthor, bar, more) => {
    const menu = arrangeBottomMenu(menuOf(role, situation), canAuthor);
    const extras = (menu.isAuthoringInBar ? " + authoring" : "") + (menu.hasMore ? " + more" : "");
    expect(titles(menu.bar) + extras).toBe(bar);
    expect(menu.hasMore ? titles(menu.more) : "").toBe(more);
  },
);

test("authoring needs full rights, a connection and, where people sign up, the campus", () => {
  menuOf("teacher", {});
  expect(canAccessCms(false, "teacher", true)).toBe(true);
  expect(canAccessCms(true, "teacher", true)).toBe(false);
  expect(canAccessCms(true, "campusadmin", true)).toBe(true);
  expect(canAccessCms(false, "campusadmin", false)).toBe(false);
  menuOf("teacher", { isOffline: true });
  expect(canAccessCms(false, "teacher", true)).toBe(false);
});
