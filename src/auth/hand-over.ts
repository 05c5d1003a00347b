import { isClassroomClient } from "../core/host/classroom-server";
import { EnumRoles, type Role } from "../core/enums";
import type { UserSession } from "../core/records";
import { roleHome } from "../core/session/role-home";
import { navigate } from "../core/router";
import { isWebApp } from "../core/settings";
import { handleMobileApp } from "../offline/app-mode";
import { handleElectronClient } from "../offline/classroom-sign-in";

/** Opens the first page for a user who has signed in; true when a wrong clock forbids it. */
type Way = (user: UserSession) => Promise<boolean | void> | void;
/** A role that a host does not serve has the text key of what it is told instead. */
type Ways = Partial<Record<Role, Way | string>>;

const {
  LEARNER,
  TEACHER,
  PRINCIPAL,
  CAMPUS_ADMIN,
  SCHOOL_ADMIN,
  ADMIN,
  NETWORK_HEAD,
  REGION_HEAD,
} = EnumRoles;
const NOT_SERVED = "invalid_username_password";

// "Back" must not lead to a form that the user has just left behind.
const goHome: Way = (user) => navigate(roleHome(roleOf(user), user), { replace: true });

const hosts = {
  web: {
    [LEARNER]: handleMobileApp,
    [TEACHER]: goHome,
    [PRINCIPAL]: goHome,
    [CAMPUS_ADMIN]: goHome,
    [SCHOOL_ADMIN]: goHome,
    [ADMIN]: goHome,
    [NETWORK_HEAD]: goHome,
    [REGION_HEAD]: goHome,
  },
  /** The phone's and the desktop's program. */
  device: {
    [LEARNER]: handleMobileApp,
    [TEACHER]: goHome,
    [PRINCIPAL]: goHome,
    [CAMPUS_ADMIN]: goHome,
  },
  /** A browser that works with a classroom server. */
  classroom: {
    [LEARNER]: handleElectronClient,
    [TEACHER]: goHome,
    [PRINCIPAL]: "role_not_allowed",
    [CAMPUS_ADMIN]: "campusadmin_not_allowed",
  },
} satisfies Record<string, Ways>;
export type Host = keyof typeof hosts;

function currentHost(): Host {
  if (isClassroomClient()) return "classroom";
  return isWebApp ? "web" : "device";
}

function roleOf({ active_role }: UserSession): string {
  return active_role?.toLowerCase() ?? "";
}

function wayOf(user: UserSession, host: Host): Way | string {
  return (hosts[host] as Ways)[roleOf(user) as Role] ?? NOT_SERVED;
}

/** The text key of why the user cannot work on this host; nothing for one who can. */
export function refusalOf(user: UserSession, host = currentHost()): string | undefined {
  const way = wayOf(user, host);
  return typeof way === "string" ? way : undefined;
}

/** Leaves the sign-in page for the user's own; resolves with true when a wrong clock forbids it. */
export async function handOver(user: UserSession, host = currentHost()): Promise<boolean> {
  const way = wayOf(user, host);
  return typeof way !== "string" && (await way(user)) === true;
}
