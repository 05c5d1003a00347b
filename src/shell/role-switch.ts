import { callWebAPI, replyOf } from "../core/server/api";
import { EnumRoles, worksInEnglish } from "../core/enums";
import { getLang, returnToChosenLanguage, workInEnglish } from "../core/language";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { updateUserStore } from "../core/stores";
import { showToast } from "../core/toast";

const startPages = new Map<string, string>([
  [EnumRoles.TEACHER, Enum_Routs.TEACHER_DASHBOARD.link],
  [EnumRoles.LEARNER, Enum_Routs.LEARNER_DASHBOARD.link],
  [EnumRoles.CAMPUS_ADMIN, Enum_Routs.CAMPUS_ADMIN_DASHBOARD.link],
  [EnumRoles.SCHOOL_ADMIN, Enum_Routs.SCHOOL_ADMIN_CAMPUSES.link],
  [EnumRoles.PRINCIPAL, Enum_Routs.PRINCIPAL_DASHBOARD.link],
  [EnumRoles.NETWORK_HEAD, Enum_Routs.NETWORK_HEAD_DASHBOARD.link],
  [EnumRoles.REGION_HEAD, Enum_Routs.REGION_HEAD_DASHBOARD.link],
  [EnumRoles.ADMIN, Enum_Routs.ADMIN_CAMPUSES.link],
]);

declare module "../core/server/api" {
  interface Operations {
    switch_role: { sends: { role: string }; gives: { auth_token: string; refresh_token: string } };
  }
}

/** Goes on as the same person in another role. */
export async function switchRole(role: string): Promise<void> {
  const reply = await replyOf(callWebAPI("switch_role", { role }));
  if (!reply) return;
  if (reply.error_code < 0) {
    showToast(getLang("system_error"));
    return;
  }
  const { auth_token, refresh_token } = reply.data;
  if (worksInEnglish(role)) await workInEnglish();
  else void returnToChosenLanguage();
  updateUserStore({ active_role: role, auth_token, refresh_token });
  const start = startPages.get(role.trim().toLowerCase());
  if (start) navigate(start);
}
