import { get } from "svelte/store";
import { EnumRoles } from "../core/enums";
import type { ModuleRecord } from "../core/records";
import { CONTENT_HOST } from "../core/settings";
import { userStore } from "../core/stores";

const originOf = (address: string) => {
  try {
    return new URL(address, location.href).origin;
  } catch {
    return undefined;
  }
};

/**
 * Where the content service plays a module; empty for one without a launch address, which has a query
 * already. An assessment knows its user by the session's token. Addresses are stored by whoever made
 * the assignment, so the token goes to the content service's own host alone.
 */
export function getModuleLaunchUrl(item: ModuleRecord): string {
  const launch = item.AbsoluteContentURL || item.launch_url;
  if (!launch) return "";
  const { active_role, auth_token, user_id } = get(userStore) ?? {};
  const isAssessment = item.content_type === "ASSESSMENT";
  const isOwn = originOf(launch) === originOf(CONTENT_HOST);
  const parameters = [
    isAssessment && "isLmsPlayer=1",
    active_role === EnumRoles.TEACHER && "is_preview=1",
    isAssessment ? isOwn && `auth_token=${auth_token ?? ""}` : `user_id=${user_id ?? ""}`,
  ];
  return [launch, ...parameters.filter(Boolean)].join("&");
}
