import { get } from "svelte/store";
import { host } from "../../core/host/host";
import { getLang } from "../../core/language";
import type { UserSession } from "../../core/records";
import { navigate } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { isAnsweredHere, isStranded } from "../../core/server/offline";
import { isOnLearnersPage } from "../../core/session/session";
import { setUserStore } from "../../core/stores";
import { configStore } from "../../core/tenant";
import { showToast } from "../../core/toast";
import { deviceData } from "../device-data";

/** Gives everything that follows the mode time to do so. */
const DELAY = 400;

/** Resolves when it is open. */
async function openDashboard(): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve, DELAY));
  // The app's start may have opened it first, and the learner may have gone on from there.
  if (!isOnLearnersPage()) navigate(Enum_Routs.LEARNER_DASHBOARD.link, { replace: true });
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

  if (get(isStranded)) {
    showToast(getLang("user_no_data_offline"));
    // Once the server is back, it goes on from here.
    return (await import("./sign-in-again")).expectFirstSession(true);
  }
  if (get(isAnsweredHere)) return openDashboard();
  const { profile_completion_step, metadata } = user;
  if ([1, 2].includes(Number(profile_completion_step)) && !metadata) {
    navigate(Enum_Routs.SIGNUP_INFO.link);
  } else await openDashboard();
  // On a school's computer a whole class's results may wait: the school counts only a learner's own
  // when a learner sends them, so they are left to its staff.
  if (!host.shell) deviceData.sendWaitingResults().catch(console.error);
}
