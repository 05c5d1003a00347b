import { derived, get, type Readable } from "svelte/store";
import {
  b2cSubjectlabel,
  IsCustomNomenclature,
  isAssignmentEnabled,
  isMobileSupportedAppEnvironment,
  isTollanInstance,
  isZEPMobileApp,
} from "../core/editions";
import { EnumRoles, isLearning } from "../core/enums";
import { isAnsweredHere, usesDeviceData } from "../core/server/offline";
import { getLang, type TextKey } from "../core/language";
import { Enum_Routs } from "../core/routes";
import { isPatchingUtility, isQmApp } from "../core/settings";
import { nomenclatureStore, temporaryUserStore, userStore } from "../core/stores";
import { configStore } from "../core/tenant";

export type MenuItem = {
  id: string;
  icon: string;
  title: string;
  route: string;
  isVisible: boolean;
};

/** By it a page finds its entry in the menu. */
export type MenuId =
  | "assignments"
  | "attendance"
  | "campuses"
  | "classes"
  | "dashboard"
  | "downloads"
  | "lessons"
  | "offlinepatching"
  | "performance"
  | "schools"
  | "settings"
  | "students"
  | "teachers"
  | "tollan_tests"
  | "users";

/** The title is a text key where the menu is translated, else the title itself. */
type Entry<Title = string> = [id: MenuId, icon: string, title: Title, address: { link: string }];

const NO_PAGE = { link: "" };
const CLASSES_TITLE = b2cSubjectlabel();

const learnerEntries: Entry<TextKey>[] = [
  ["dashboard", "ri-dashboard-line", "dashboard", Enum_Routs.LEARNER_DASHBOARD],
  ["classes", "ri-folder-user-line", "classes", Enum_Routs.LEARNER_CLASSES],
  ["assignments", "ri-draft-line", "assignments", Enum_Routs.LEARNER_ASSIGNMENT],
  ["performance", "ri-line-chart-line", "performance", Enum_Routs.LEARNER_PERFORMANCE],
  ["tollan_tests", "ri-article-line", "tollan_tests", Enum_Routs.LEARNER_TOLLAN_SIMULATION],
  ["settings", "ri-settings-3-line", "settings", Enum_Routs.LEARNER_SETTINGS],
];

const b2cLearnerEntries = learnerEntries.map((entry): Entry<TextKey> =>
  entry[0] === "classes"
    ? ["classes", "ri-book-2-line", CLASSES_TITLE, Enum_Routs.LEARNER_CLASSES]
    : entry,
);

const teacherEntries: Entry[] = [
  ["dashboard", "ri-dashboard-line", "Dashboard", Enum_Routs.TEACHER_DASHBOARD],
  ["classes", "ri-folder-user-line", "Classes", Enum_Routs.TEACHER_CLASSES],
  ["assignments", "ri-draft-line", "Assignments", Enum_Routs.TEACHER_ASSIGNMENT],
  ["settings", "ri-settings-3-line", "Settings", Enum_Routs.TEACHER_SETTINGS],
  ["attendance", "ri-file-list-line", "Attendance", Enum_Routs.TEACHER_ATTENDANCE],
];

const b2cTeacherEntries: Entry<TextKey>[] = [
  ["dashboard", "ri-dashboard-line", "dashboard", Enum_Routs.TEACHER_DASHBOARD],
  ["classes", "ri-folder-user-line", CLASSES_TITLE, Enum_Routs.TEACHER_CLASSES],
  ["assignments", "ri-draft-line", "assignments", Enum_Routs.TEACHER_ASSIGNMENT],
  ["performance", "ri-line-chart-line", "performance", NO_PAGE],
  ["settings", "ri-settings-3-line", "settings", NO_PAGE],
];

const campusAdminEntries: Entry[] = [
  ["dashboard", "ri-dashboard-line", "Dashboard", Enum_Routs.CAMPUS_ADMIN_DASHBOARD],
  ["classes", "ri-draft-line", "Classes", Enum_Routs.CAMPUS_ADMIN_CLASSES],
  ["users", "ri-user-line", "Users", Enum_Routs.CAMPUS_ADMIN_USERS],
  ["lessons", "ri-file-list-line", "Lessons", Enum_Routs.CAMPUS_ADMIN_LESSONS],
  ["downloads", "ri-file-download-line", "Downloads", Enum_Routs.CAMPUS_ADMIN_DOWNLOAD],
  ["offlinepatching", "ri-download-cloud-line", "Patch", Enum_Routs.CAMPUS_ADMIN_OFFLINE_PATCHING],
];

const schoolAdminEntries: Entry[] = [
  ["campuses", "ri-building-line", "Campuses", Enum_Routs.SCHOOL_ADMIN_CAMPUSES],
];

const adminEntries: Entry[] = [
  ["campuses", "ri-building-line", "Campuses", Enum_Routs.ADMIN_CAMPUSES],
];

const principalEntries: Entry<TextKey>[] = [
  ["dashboard", "ri-dashboard-line", "dashboard", Enum_Routs.PRINCIPAL_DASHBOARD],
  ["students", "ri-group-line", "my_students", Enum_Routs.PRINCIPAL_STUDENTS],
  ["teachers", "ri-presentation-line", "my_teachers", Enum_Routs.PRINCIPAL_TEACHERS],
  ["settings", "ri-settings-3-line", "settings", Enum_Routs.PRINCIPAL_SETTINGS],
];

const networkHeadEntries: Entry<TextKey>[] = [
  ["dashboard", "ri-dashboard-line", "dashboard", Enum_Routs.NETWORK_HEAD_DASHBOARD],
  ["schools", "ri-school-line", "my_schools", Enum_Routs.NETWORK_HEAD_SCHOOLS],
  ["settings", "ri-settings-3-line", "settings", Enum_Routs.NETWORK_HEAD_SETTINGS],
];

const regionHeadEntries: Entry<TextKey>[] = [
  ["dashboard", "ri-dashboard-line", "dashboard", Enum_Routs.REGION_HEAD_DASHBOARD],
  ["schools", "ri-school-line", "my_schools", Enum_Routs.REGION_HEAD_SCHOOLS],
  ["settings", "ri-settings-3-line", "settings", Enum_Routs.REGION_HEAD_SETTINGS],
];

type Titles<Title = string> = (title: Title) => string | undefined;
const asWritten: Titles = (title) => title;

function menu<Title>(
  entries: Entry<Title>[],
  titles: Titles<Title>,
  hidden: Partial<Record<MenuId, boolean>> = {},
): MenuItem[] {
  return entries.map(([id, icon, title, { link }]) => ({
    id,
    icon,
    get title() {
      return titles(title) ?? "";
    },
    route: link,
    isVisible: !hidden[id],
  }));
}

const isOffline = () => get(isAnsweredHere);

/** Made anew at every call: a menu follows its user, the institution and the connection. */
const schoolMenus: Record<string, () => MenuItem[]> = {
  [EnumRoles.LEARNER]: () =>
    menu(learnerEntries, getLang, {
      assignments: isOffline(),
      tollan_tests: true,
      settings: true,
    }),
  [EnumRoles.TEACHER]: () =>
    menu(teacherEntries, asWritten, {
      dashboard: isOffline(),
      assignments: isOffline(),
      attendance: isOffline() || !(Number(get(userStore).attendance_mode) > 0),
    }),
  [EnumRoles.CAMPUS_ADMIN]: () =>
    menu(campusAdminEntries, asWritten, {
      dashboard: get(usesDeviceData),
      classes: isPatchingUtility,
      users: isPatchingUtility,
      lessons: !get(usesDeviceData) || isPatchingUtility,
      downloads: !get(usesDeviceData),
      offlinepatching: !isPatchingUtility,
    }),
  [EnumRoles.SCHOOL_ADMIN]: () => menu(schoolAdminEntries, asWritten),
  [EnumRoles.ADMIN]: () => menu(adminEntries, asWritten),
  [EnumRoles.PRINCIPAL]: principalMenu,
  [EnumRoles.NETWORK_HEAD]: () => menu(networkHeadEntries, getLang),
  [EnumRoles.REGION_HEAD]: () => menu(regionHeadEntries, getLang),
};

/** An institution with names of its own calls its learners teachers, and has no other teachers. */
function principalMenu(): MenuItem[] {
  const isRenamed = Boolean(IsCustomNomenclature());
  const isSelfSignedUp = Boolean(get(userStore).isB2CUser) && !isMobileSupportedAppEnvironment();
  const titles: Titles<TextKey> = (key) =>
    getLang(isRenamed && key === "my_students" ? "my_teachers" : key);
  return menu(principalEntries, titles, { teachers: isRenamed || isSelfSignedUp });
}

/** For institutions in which people sign up by themselves. */
function b2cMenu(role: string | undefined): MenuItem[] {
  const isDisabled = !isAssignmentEnabled();
  const hasNoAssignments = isDisabled || isOffline();
  return role === EnumRoles.TEACHER
    ? menu(b2cTeacherEntries, getLang, {
        dashboard: isDisabled,
        assignments: hasNoAssignments,
        performance: true,
        settings: true,
      })
    : menu(b2cLearnerEntries, getLang, {
        assignments: hasNoAssignments,
        tollan_tests: true,
        settings: true,
      });
}

function menuOf(role: string | undefined, isSchoolBuild: boolean): MenuItem[] {
  const isB2C =
    isLearning(get(userStore).active_role) && get(configStore).config[0]?.is_b2c_enabled;
  if (isB2C && !isSchoolBuild) return b2cMenu(role);
  return (schoolMenus[role ?? ""] ?? schoolMenus[EnumRoles.LEARNER])();
}

/** The menu of a role for the signed-in user. */
export function getMenuItems(role: string | undefined): MenuItem[] {
  return menuOf(role, isMobileSupportedAppEnvironment());
}

/** One entry of the menu; without fields when the menu has no such entry. */
export function getMenuItem(id: string, role: string | undefined): Partial<MenuItem> {
  return { ...menuOf(role, isZEPMobileApp()).find((entry) => entry.id === id) };
}

/** The menu of a role as it is at any time. */
export function followMenu(role: string): Readable<MenuItem[]> {
  return derived([userStore, configStore, isAnsweredHere, nomenclatureStore], () =>
    getMenuItems(role),
  );
}

/** The entries with what the user's features and the edition make of them. */
export function withFeatures(
  items: MenuItem[],
  role: string | undefined,
  isNomanClature: boolean,
): MenuItem[] {
  const isEnabled = isAssignmentEnabled();
  const isOnline = !get(isAnsweredHere);
  const isVisible = (entry: MenuItem) => {
    switch (entry.id) {
      case "assignments":
        return isEnabled && (isOnline || (entry.isVisible && !isNomanClature));
      case "dashboard":
        return entry.isVisible && (isEnabled || role !== EnumRoles.TEACHER || !isQmApp);
      case "tollan_tests":
        return isTollanInstance() ? isOnline : entry.isVisible;
      default:
        return entry.isVisible;
    }
  };
  return items.map((entry) => ({ ...entry, isVisible: isVisible(entry) }));
}

/** Whether a user may open the authoring site from the menu. */
export function canAccessCms(isB2C = false, role = "", hasFullAccess = false): boolean {
  if (!hasFullAccess || get(isAnsweredHere)) return false;
  const active = get(temporaryUserStore).active_role || role;
  return active === EnumRoles.CAMPUS_ADMIN || (active === EnumRoles.TEACHER && !isB2C);
}
