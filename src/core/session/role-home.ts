import { get } from "svelte/store";
import { isZEPMobileApp } from "../editions";
import { EnumRoles } from "../enums";
import { PATCHING_UTILITY_USER_ID } from "../constants";
import { isAnsweredHere } from "../server/offline";
import type { UserSession } from "../records";
import { Enum_Routs } from "../routes";
import { isPatchingUtility } from "../settings";
import { userStore } from "../stores";

/** Where a signed-in user belongs when the address matches no page. */
export function roleHome(role: string | undefined, user: UserSession = get(userStore)): string {
  switch (role) {
    case EnumRoles.TEACHER: {
      const startsWithClasses = get(isAnsweredHere) || user.isB2CUser;
      return startsWithClasses && !isZEPMobileApp()
        ? Enum_Routs.TEACHER_CLASSES.link
        : Enum_Routs.TEACHER_DASHBOARD.link;
    }
    case EnumRoles.CAMPUS_ADMIN:
      if (!isPatchingUtility) return Enum_Routs.CAMPUS_ADMIN_CLASSES.link;
      return Number(user.user_id) === PATCHING_UTILITY_USER_ID
        ? Enum_Routs.CAMPUS_ADMIN_OFFLINE_PATCHING.link
        : Enum_Routs.LOGIN.link;
    case EnumRoles.ADMIN:
      return Enum_Routs.ADMIN_CAMPUSES.link;
    case EnumRoles.SCHOOL_ADMIN:
      return Enum_Routs.SCHOOL_ADMIN_CAMPUSES.link;
    case EnumRoles.LEARNER:
      return Enum_Routs.LEARNER_DASHBOARD.link;
    case EnumRoles.PRINCIPAL:
      return Enum_Routs.PRINCIPAL_DASHBOARD.link;
    case EnumRoles.NETWORK_HEAD:
      return Enum_Routs.NETWORK_HEAD_DASHBOARD.link;
    case EnumRoles.REGION_HEAD:
      return Enum_Routs.REGION_HEAD_DASHBOARD.link;
    default:
      return Enum_Routs.LOGIN.link;
  }
}

export function settingsAddress(user: UserSession): string {
  return `/${user.active_role?.trim().toLowerCase() || EnumRoles.LEARNER}/settings`;
}

/** Administrators have no such page. */
export const hasSettings = (user: UserSession) =>
  Object.values(Enum_Routs).some(({ link }) => link === settingsAddress(user));
