import { get } from "svelte/store";
import { getUrlParams } from "./values/addresses";
import { EnumRoles } from "./enums";
import { isAnsweredHere } from "./server/offline";
import { getLangOfComputedKey } from "./language";
import type { Id } from "./records";
import {
  EDITION_HOSTS,
  HALVEX_URLS,
  isDesktop,
  isHalvexApp,
  isMerix,
  isPatchingUtility,
  isTollan,
  isZEP,
} from "./settings";
import { nomenclatureStore, temporaryUserStore, userStore } from "./stores";
import { configStore, type TenantConfig } from "./tenant";
import { isSameId } from "./values/same-id";

/** Questions about the edition, the host and the institution that the program serves. */

const host = () => globalThis.location?.hostname ?? "";
/** On one's own computer an edition is opened as http://tollan.localhost, by its name. */
const isServed = (edition: keyof typeof EDITION_HOSTS) =>
  EDITION_HOSTS[edition].includes(host()) || host() === `${edition}.localhost`;
const tenant = (): Partial<TenantConfig> => get(configStore).config[0] ?? {};

export function checkForTenant(): "zep" | "tirel" | "lms" {
  if (Number(getUrlParams("forcedZEPShell")) === 1) return "zep";
  if (isServed("velmont")) return "zep";
  if (isServed("tirel")) return "tirel";
  return "lms";
}

/** False, or which of the two client editions this is; on a shared test host it is both. */
export function isVaroInstance(): false | { isVaro: boolean; isTollan: boolean } {
  const edition = {
    isVaro: isServed("varo"),
    isTollan: isServed("tollan") || isTollan,
  };
  return (edition.isVaro || edition.isTollan) && edition;
}

export function isTollanInstance(): boolean {
  const edition = isVaroInstance();
  return edition && edition.isTollan;
}

export function isHalvexHost(hostName: string): boolean {
  return Object.values(HALVEX_URLS).includes(hostName) || hostName === "halvex.localhost";
}

/** Whether the page itself is served from one of the partner brand's hosts. */
export const isOnHalvexHost = () => isHalvexHost(host());
export const IS_HALVEX_HOST = isOnHalvexHost();

export const isGLX = () => isSameId(tenant().school_family_id, 105);
export const isAmbrelVellSchool = (id: Id | null | undefined) => isSameId(id, 498);
export const isAmbrelVellInstance = () => isAmbrelVellSchool(tenant().id);
/** People may sign up by themselves; the server writes this switch as a number. */
export const isB2C = () => tenant().is_b2c_enabled === 1;
export const isTourGuideAvailable = () => Boolean(tenant().is_tour_guide);

/** Whether administrators add users here, or the school keeps its people by other means. */
export function canCreateUsers(): boolean {
  const records = [tenant(), get(temporaryUserStore)];
  const isAllowed = records.some((record) => Number(record?.is_user_creation) === 1);
  return isAllowed && !isDesktop && !isPatchingUtility;
}

/** What the menus call a learner's classes. */
export const b2cSubjectlabel = () => (isOnHalvexHost() || isHalvexApp ? "topics" : "subjects");

export const isDeleteClassBtnAllowed = () => Boolean(isVaroInstance()) || isMerix;

export function IsCustomNomenclature(): 0 | 1 {
  const text = get(nomenclatureStore).nomenclature;
  return text ? JSON.parse(text).is_custom_nomenclature : 0;
}

export function findRoleAlias(role: string): string | undefined {
  const isRenamed = role === EnumRoles.LEARNER && IsCustomNomenclature();
  return getLangOfComputedKey(isRenamed ? EnumRoles.TEACHER : role);
}

export function isAssignmentEnabled(): boolean {
  if (isZEPMobileApp()) return true;
  const { active_role, is_assignment_disabled } = get(userStore);
  if (isGLX()) return active_role === EnumRoles.LEARNER || active_role === EnumRoles.TEACHER;
  return !is_assignment_disabled && !IsCustomNomenclature();
}

export const isMobileSupportedAppEnvironment = () => isTollan;
export const isMobileSupportedEnv = () => isTollan;
export const isZEPMobileApp = () => isZEP;
export const isMobileOfflineApp = () => get(isAnsweredHere) && isMobileSupportedEnv();

/** Every role is available on every host. */
export const filterRolesforPlatforms = <Roles>(roles: Roles): Roles => roles;

const MOBILE_DEVICES = [
  /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini|Mobile Safari|Mobile;/,
  /(CriOS|FxiOS|OPT)\/+[\d.]+ Mobile/,
  /Windows (Phone|CE|Mobile)|Symbian|SymbOS|Series60|Series40|S60|Nokia/,
  /Bada|SAMSUNG|SCH-/i,
];
export const isMobileDevice = () =>
  MOBILE_DEVICES.some((pattern) => pattern.test(navigator.userAgent));

export const checkScreenSize = (maximum = 1100) => matchMedia(`(max-width: ${maximum}px)`).matches;
