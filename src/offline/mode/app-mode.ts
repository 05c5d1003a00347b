import { get } from "svelte/store";
import { letDeviceAnswer, workWithDeviceData } from "../../core/server/offline";
import { checkInternet } from "../../core/server/connectivity";
import { isAssignmentEnabled } from "../../core/editions";
import { EnumDownloadStatus, EnumRoles } from "../../core/enums";
import { host } from "../../core/host/host";
import { getLang } from "../../core/language";
import type { UserSession } from "../../core/records";
import { navigate } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { downloadsStore, setUserStore, userStore } from "../../core/stores";
import { configStore } from "../../core/tenant";
import { showToast } from "../../core/toast";
import { deviceData } from "../device-data";

/** Gives everything that follows the mode time to do so. */
const DELAY = 400;

/**
 * Lets the server or the device's database answer from now on, and opens the role's first page
 * unless told not to; resolves when it is open.
 */
export async function changeMobileAppMode(
  offline: boolean,
  role: string,
  gotoRoute = true,
): Promise<void> {
  letDeviceAnswer(offline);
  // Menus lead campus administrators to what is on the device, whoever answers.
  if (host.device && get(userStore).active_role === EnumRoles.CAMPUS_ADMIN) workWithDeviceData();
  if (!gotoRoute) return;

  await new Promise((resolve) => setTimeout(resolve, DELAY));
  const startsWithClasses = role === EnumRoles.TEACHER && !isAssignmentEnabled();
  const page = startsWithClasses ? Enum_Routs.CLASSES : Enum_Routs.DASHBOARD;
  navigate(`/${role}${page.link}`, { replace: true });
}

/** Lets the school's notifications reach a phone; what comes of it is told to the console alone. */
export function setPushNotification(): void {
  host.setupPushNotifications?.(console.error, console.log);
}

/** Takes a learner who has just signed in to the first page, online or with downloaded lessons. */
export async function handleMobileApp(user: UserSession): Promise<void> {
  const isB2C = get(configStore).config[0]?.is_b2c_enabled;
  setUserStore(isB2C ? { ...user, isB2CUser: 1 } : user);
  setPushNotification();
  if (host.device) {
    const { getDownloadsFromDB } = await import("../kept-downloads");
    await getDownloadsFromDB().catch(console.error);
  }

  // Without lessons of its own a machine has the server alone, which has just answered.
  if (!host.device || (await checkInternet())) {
    const { profile_completion_step, metadata } = user;
    const isUnfinished = [1, 2].includes(Number(profile_completion_step)) && !metadata;
    await changeMobileAppMode(false, EnumRoles.LEARNER, !isUnfinished);
    // On a school's computer a whole class's results may wait: the school counts only a learner's own
    // when a learner sends them, so they are left to its staff.
    if (!host.shell) deviceData.sendWaitingResults().catch(console.error);
    if (isUnfinished) navigate(Enum_Routs.SIGNUP_INFO.link);
  } else if (
    // A school's computer has what its staff brought there.
    host.shell ||
    get(downloadsStore).some(({ status }) => status === EnumDownloadStatus.COMPLETED)
  ) {
    await changeMobileAppMode(true, EnumRoles.LEARNER);
  } else {
    showToast(getLang("user_no_data_offline"));
  }
}
