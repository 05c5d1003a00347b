import { EnumRoles } from "../core/enums";
import type { Host } from "../core/host/host";
import { CLASSROOM_SERVER } from "../core/settings";
import { browser } from "./browser";
import { deviceRefusals } from "./device-roles";

/** Where the classroom server answers, ending in "/". */
const origin = () => CLASSROOM_SERVER || `${location.origin}/`;

async function ask(path: string, question: object) {
  const reply = await fetch(origin() + path, {
    method: "POST",
    headers: {
      "Content-Type": "application/json",
      "Cache-Control": "no-cache, no-store, must-revalidate",
      Pragma: "no-cache",
      Expires: "0",
    },
    body: JSON.stringify(question),
  });
  if (!reply.ok) throw new Error(`The classroom server answered ${reply.status}.`);
  return reply.json();
}

/** A browser that works with the server of its classroom. */
export const host: Host = {
  ...browser,
  libraries: () => `${origin()}rootdir/libraries/`,
  savesByLink: true,
  isShared: true,
  refusals: {
    ...deviceRefusals,
    [EnumRoles.PRINCIPAL]: "role_not_allowed",
    [EnumRoles.CAMPUS_ADMIN]: "campusadmin_not_allowed",
  },
  classroom: {
    checkDate: () => ask("api/time/check", { utc_datetime: new Date().toISOString() }),
  },
};
