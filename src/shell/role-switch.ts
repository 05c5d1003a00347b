import { EnumRoles, worksInEnglish } from "../core/enums";
import { getLang, returnToChosenLanguage, workInEnglish } from "../core/language";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { send } from "../core/server/send.svelte";
import { updateUserStore } from "../core/stores";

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
  const reply = await send("switch_role", { role }, { refusal: () => getLang("system_error") });
  if (!reply) return;
  const { auth_token, refresh_token } = reply.data;
  if (worksInEnglish(role)) await workInEnglish();
  else void returnToChosenLanguage();
  updateUserStore({ active_role: role, auth_token, refresh_token });
  const start = startPages.get(role.trim().toLowerCase());
  if (start) navigate(start);
}
