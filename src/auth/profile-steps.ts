import { isAmbrelVellInstance, isOnHalvexHost, isTollanInstance } from "../core/editions";
import { getLang } from "../core/language";
import type { UserSession } from "../core/records";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { send } from "../core/server/send.svelte";
import { updateUserStore } from "../core/stores";
import { showToast } from "../core/toast";

/** What people tell of themselves after the sign-up; some editions answer a step for them. */

export type PersonalInfo = {
  full_name: string | undefined;
  /** The number of a gender in `EnumGendersData`. */
  gender?: number;
  /** Places go by their names in the language of the page. */
  province?: string;
  region?: string;
  city?: string;
  address?: string;
  language?: number;
  time_zone?: string;
  time_slot?: string;
  date_of_birth?: string;
  school_name?: string;
  phone_number?: string;
  profile_completion_step?: number;
  is_send_email?: 1;
};

type EducationalInfo = {
  grade: string;
  /** JSON text, or "{}". */
  metadata: string;
  ep_school_name?: string;
  b2c_school_name?: string;
};

declare module "../core/server/api" {
  interface Operations {
    save_personal_info: { sends: PersonalInfo; gives: UserSession | undefined };
    save_educational_info: { sends: EducationalInfo; gives: { result?: UserSession } };
  }
}

/** "Back" must not lead to a form that has been answered. */
export const leaveStep = (address: string) => navigate(address, { replace: true });

const anyRefusal = { refusal: () => getLang("system_error") };
const requestPersonal = ({ full_name, ...information }: PersonalInfo) =>
  send("save_personal_info", { ...information, full_name: full_name?.trim() }, anyRefusal);

/** Resolves with whether it was saved, when all that follows by itself has ended. */
export async function savePersonalInfo(information: PersonalInfo): Promise<boolean> {
  const reply = await requestPersonal(information);
  if (!reply) return false;
  if (!isOnHalvexHost()) showToast(getLang("personal_info_save_success"), true);
  if (reply.data) {
    const { username, full_name, profile_completion_step, time_zone } = reply.data;
    updateUserStore({ username, full_name, profile_completion_step, time_zone });
  }
  const grade = isOnHalvexHost() ? "GCSE" : isTollanInstance() && "Generic";
  if (grade) await saveExamEducationalInfo({ grade, metadata: "{}" });
  return true;
}

/** The same for editions that ask for less. */
export async function saveExamPersonalInfo(information: PersonalInfo): Promise<void> {
  const reply = await requestPersonal(information);
  if (!reply) return;
  showToast(getLang("personal_info_save_success"), true);
  if (!reply.data) return;
  const { username, full_name, profile_completion_step } = reply.data;
  updateUserStore({ username, full_name, profile_completion_step });
  if (isAmbrelVellInstance()) await saveGenericGrade();
}

export async function saveEducationalInfo(
  information: EducationalInfo,
  isSilent = false,
): Promise<void> {
  const reply = await send("save_educational_info", information, anyRefusal);
  if (!reply) return;
  updateUserStore({
    metadata: JSON.stringify({ learner: { grade: information.grade } }),
    profile_completion_step: reply.data.result?.profile_completion_step,
  });
  if (!isSilent) showToast(getLang("educational_info_save_success"), true);
  // The religious-studies school asks next when its classes suit a learner.
  const next = isAmbrelVellInstance() ? "AMBREL_VELL_PERSONAL_INFO" : "LEARNER_DASHBOARD";
  leaveStep(Enum_Routs[next].link);
}

/** The same, without a word where nobody was asked. */
export const saveExamEducationalInfo = (information: EducationalInfo) =>
  saveEducationalInfo(
    information,
    isAmbrelVellInstance() || isOnHalvexHost() || isTollanInstance(),
  );

/** Some editions know no grades. */
export const saveGenericGrade = () => saveExamEducationalInfo({ grade: "Generic", metadata: "{}" });
