import { EnumRoles, type Role } from "../core/enums";
import { host } from "../core/host/host";
import type { TextKey } from "../core/language";
import type { UserSession } from "../core/records";
import { navigate } from "../core/router";
import { roleHome } from "../core/session/role-home";
import { handleMobileApp } from "../offline/mode/app-mode";
import { handleElectronClient } from "../offline/mode/classroom-sign-in";

const roles: string[] = Object.values(EnumRoles);
const roleOf = ({ active_role }: UserSession) => active_role?.toLowerCase() ?? "";

/** The text key of why the user cannot work on this host; nothing for one who can. */
export function refusalOf(user: UserSession): TextKey | undefined {
  const role = roleOf(user);
  return roles.includes(role) ? host.refusals[role as Role] : "invalid_username_password";
}

/** Leaves the sign-in page for the user's own; resolves with true when a wrong clock forbids it. */
export async function handOver(user: UserSession): Promise<boolean> {
  if (refusalOf(user)) return false;
  const role = roleOf(user);
  if (role === EnumRoles.CAMPUS_ADMIN && host.device) {
    const { handleCampusAdmin } = await import("../offline/mode/campus-sign-in");
    return handleCampusAdmin(user);
  }
  if (role !== EnumRoles.LEARNER) {
    // "Back" must not lead to a form that the user has just left behind.
    navigate(roleHome(role, user), { replace: true });
    return false;
  }
  if (host.classroom) return handleElectronClient(host.classroom);
  await handleMobileApp(user);
  return false;
}
