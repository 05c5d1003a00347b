import { callWebAPI } from "../core/server/api";
import { isAmbrelVellInstance, isOnHalvexHost, isTollanInstance } from "../core/editions";
import { getLang } from "../core/language";
import type { UserSession } from "../core/records";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { updateUserStore } from "../core/stores";
import { showToast } from "../core/toast";

/** What people tell of themselves after the sign-up; some editions answer a step for them. */

type PersonalInfo = { full_name: string | undefined; [field: string]: unknown };
type EducationalInfo = { grade: string; metadata: string; [field: string]: unknown };

declare module "../core/server/api" {
  interface Operations {
    save_personal_info: { sends: PersonalInfo; gives: UserSession | undefined };
    save_educational_info: { sends: EducationalInfo; gives: { result?: UserSession } };
  }
}

export async function savePersonalInfo(
  information: PersonalInfo,
  callback?: (success: 1) => void,
): Promise<void> {
  const { error_code, data } = await callWebAPI("save_personal_info", information);
  if (error_code < 0) {
    showToast(getLang("system_error"));
    return;
  }
  callback?.(1);
  if (!isOnHalvexHost()) showToast(getLang("personal_info_save_success"), true);
  if (data) {
    const { username, full_name, profile_completion_step, time_zone } = data;
    updateUserStore({ username, full_name, profile_completion_step, time_zone });
  }
  const grade = isOnHalvexHost() ? "GCSE" : isTollanInstance() && "Generic";
  if (grade) await saveExamEducationalInfo({ grade, metadata: "{}" });
}

export async function saveExamEducationalInfo(information: EducationalInfo): Promise<void> {
  const { error_code, data } = await callWebAPI("save_educational_info", information);
  if (error_code < 0) {
    showToast(getLang("system_error"));
    return;
  }
  updateUserStore({
    metadata: JSON.stringify({ learner: { grade: information.grade } }),
    profile_completion_step: data.result?.profile_completion_step,
  });
  const isSilent = isAmbrelVellInstance() || isOnHalvexHost() || isTollanInstance();
  if (!isSilent) showToast(getLang("educational_info_save_success"), true);
  navigate(Enum_Routs.LEARNER_DASHBOARD.link);
}
