import { get } from "svelte/store";
import { EnumRoles, RolesFilter } from "../core/enums";
import { GOTO_SETTINGS, LOGOUT, SWITCH_ROLE, type UiEvent } from "../core/events";
import { host } from "../core/host/host";
import { getLang } from "../core/language";
import type { UserSession } from "../core/records";
import { navigate } from "../core/router";
import { settingsAddress } from "../core/session/role-home";
import { isPatchingUtility } from "../core/settings";
import { userStore } from "../core/stores";
import { capitalizeFirstLetter } from "../core/values/text";
import { switchRole } from "./role-switch";
import { signOut } from "./sign-out";

const { PRINCIPAL, CAMPUS_ADMIN, SCHOOL_ADMIN, LEARNER } = EnumRoles;

/** The roles that a person holds; the server writes them as a list or joined by commas. */
const rolesOf = ({ roles }: UserSession) =>
  RolesFilter(String(roles ?? "").split(","))!.filter((role) => role !== "");

/**
 * The roles that the user menu offers; none when it has no such entry. People who signed up by
 * themselves change only between the two roles in which they run their own campus.
 */
export function rolesToSwitch(user: UserSession): { role: string; label: string | undefined }[] {
  const roles = rolesOf(user);
  const runsCampus = [PRINCIPAL, CAMPUS_ADMIN].every((role) => roles.includes(role));
  const isOffered = user.isB2CUser
    ? runsCampus && [PRINCIPAL, CAMPUS_ADMIN].some((role) => role === user.active_role)
    : roles.length > 1 && !isPatchingUtility && !host.isShared;
  if (!isOffered) return [];
  return roles
    .filter((role) => role !== SCHOOL_ADMIN && !(host.isShared && role === LEARNER))
    .map((role) => ({
      role,
      label: role === CAMPUS_ADMIN ? getLang("campus_admin_text") : capitalizeFirstLetter(role),
    }));
}

/** What the header and the side menu do when something is chosen in their user menu. */
export function followUserMenu({ name, detail }: UiEvent, { forgetsClickers = false } = {}) {
  switch (name) {
    case SWITCH_ROLE:
      return switchRole(detail);
    case GOTO_SETTINGS:
      return navigate(settingsAddress(get(userStore)));
    case LOGOUT:
      return signOut({ forgetsClickers });
  }
}
