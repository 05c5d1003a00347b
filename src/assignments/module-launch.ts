import { get } from "svelte/store";
import { tokenFor } from "../core/content/trusted-hosts";
import { EnumRoles } from "../core/enums";
import type { ModuleRecord } from "../core/records";
import { userStore } from "../core/stores";
import { webAddress } from "../core/values/addresses";

/**
 * Where the content service plays a module; empty for one without a launch address, which has a query
 * already. An assessment knows its user by the session's token.
 */
export function getModuleLaunchUrl(item: ModuleRecord): string {
  const launch = item.AbsoluteContentURL || item.launch_url;
  if (!launch) return "";
  const { active_role, user_id } = get(userStore);
  const isAssessment = item.content_type === "ASSESSMENT";
  const token = tokenFor(webAddress(launch));
  const parameters = [
    isAssessment && "isLmsPlayer=1",
    active_role === EnumRoles.TEACHER && "is_preview=1",
    isAssessment ? token && `auth_token=${token}` : `user_id=${user_id ?? ""}`,
  ];
  return [launch, ...parameters.filter(Boolean)].join("&");
}
