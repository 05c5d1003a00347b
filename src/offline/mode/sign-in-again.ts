import { get } from "svelte/store";
import { above } from "../../core/above";
import { OFFLINE_TOKEN } from "../../core/constants";
import { EnumRoles } from "../../core/enums";
import type { ApiReply, UserSession } from "../../core/records";
import { navigate } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { callWebAPI } from "../../core/server/api";
import { isAnsweredHere } from "../../core/server/offline";
import { googleIdentity } from "../../core/session/google-identity";
import { inSameRole } from "../../core/session/same-role";
import {
  currentPage,
  isOnLearnersPage,
  reloadPage,
  returnToSignIn,
} from "../../core/session/session";
import {
  downloadsStore,
  internetStore,
  setUserStore,
  updateUserStore,
  userStore,
} from "../../core/stores";
import { configStore } from "../../core/tenant";
import { isDownloading } from "../download-state";
import { getUserCredentails } from "../stored-users";
import { closeSyncLoader, refreshPerformancePage } from "../sync/page-state";
import { sendWaitingResults, syncContentService } from "../sync/synchronisation";

/** How a phone opens a new session for its user without asking, from what it knows. */

/** Of an account that has no password, since its owner comes in through Google or by a phone's code. */
const NO_PASSWORD = "null";

/** A reply that comes after a sign-out must not sign anybody in again. */
function isStillSignedIn({ user_id, active_role }: UserSession): boolean {
  const now = get(userStore);
  return Boolean(now.auth_token) && now.user_id === user_id && now.active_role === active_role;
}

/** The reply to a sign-in with what the device knows; nothing when none came. */
async function signIn(
  username: string,
  password: string,
  isForcedOnline: boolean,
): Promise<ApiReply<UserSession> | undefined> {
  const fields = { username, password, isForcedOnline, isMute: true };
  try {
    return await inSameRole(await callWebAPI("loginMain", fields), isForcedOnline);
  } catch {
    return;
  }
}

/** Says whether the next session is the first since the start of the app. */
const launch = { isFirst: false };
export const expectFirstSession = (isFirst: boolean) => void (launch.isFirst = isFirst);

const PAGES_OF_THE_SERVER: readonly string[] = [
  Enum_Routs.LEARNER_ASSIGNMENT.link,
  Enum_Routs.LEARNER_ASSIGNMENT_DETAILS.link,
  Enum_Routs.LEARNER_ASSIGNMENT_REPORT.link,
];

/** Leaves a page for which the device has no data. */
function leaveServerPage(): void {
  const address = currentPage();
  if (PAGES_OF_THE_SERVER.includes(address) || address.includes("tollan")) {
    navigate(Enum_Routs.LEARNER_DASHBOARD.link);
  } else if (address === Enum_Routs.LEARNER_CLASS_DASHBOARD_LIBRARY.link) {
    navigate(Enum_Routs.LEARNER_CLASS_DASHBOARD.link);
  }
}

/** Opens the page on which the app begins for its user, once a start. */
export function openFirstPage(session: UserSession): void {
  if (!launch.isFirst) return;
  launch.isFirst = false;
  const { active_role, user_id, profile_completion_step, metadata } = session;
  if (!active_role || !user_id) return;
  if (!metadata) {
    const isUnfinished = [1, 2].includes(Number(profile_completion_step));
    const isSigningUp = isUnfinished && !get(isAnsweredHere);
    navigate(isSigningUp ? Enum_Routs.SIGNUP_INFO.link : Enum_Routs.LOGIN.link);
    if (isUnfinished) reloadPage();
  } else if (active_role.toLowerCase() === EnumRoles.LEARNER && !isOnLearnersPage()) {
    // A web view that was reloaded stands there already.
    navigate(Enum_Routs.LEARNER_DASHBOARD.link);
  }
}

/** Goes on with a new session after the connection was lost or came back. */
export function configureApp(session: UserSession, isOffline: boolean, pwd?: string): void {
  if (pwd !== NO_PASSWORD) {
    const isOpenToAll = get(configStore).config[0]?.is_b2c_enabled;
    const isSocialLogin = Boolean(session.isSocialLogin);
    setUserStore({ ...session, isSocialLogin, ...(isOpenToAll && { isB2CUser: 1 }) });
  }
  // Later nobody is taken from what they are doing.
  if (isOffline && launch.isFirst) leaveServerPage();
  openFirstPage(session);
  const downloads = get(downloadsStore);
  if (isOffline) {
    refreshPerformancePage();
  } else {
    const isContentDue = downloads.length > 0 && !isDownloading(downloads, true);
    const synchronise = isContentDue ? syncContentService : sendWaitingResults;
    synchronise(!get(internetStore).isShowOfflinePage).catch(console.error);
  }
}

/** A session of an owner of a Google account that begins without a connection. */
function goOnWithoutGoogle(user: UserSession, pwd?: string): void {
  const google_token = googleIdentity()?.token;
  if (!google_token) return;
  const tokens = { auth_token: OFFLINE_TOKEN, refresh_token: OFFLINE_TOKEN };
  updateUserStore({ google_token, ...tokens });
  configureApp({ ...user, google_token, ...tokens }, true, pwd);
}

/** Signs the user in again where the data now comes from: on the device, or at the server. */
export async function updateAppMode(isOffline: boolean): Promise<void> {
  const user = get(userStore);
  if (!user.user_id) return;
  const { username, pwd } = (await getUserCredentails(user.user_id)) || {};
  if (!isStillSignedIn(user)) return;
  if (user.isSocialLogin && !isOffline) {
    const onDone = (session: UserSession) => configureApp(session, isOffline, pwd);
    await above.signInByGoogle?.({ onDone });
  } else if (user.isSocialLogin) {
    goOnWithoutGoogle(user, pwd);
  } else if (pwd === NO_PASSWORD || (!username && !pwd)) {
    configureApp(user, isOffline);
  } else if (username && pwd) {
    const reply = await signIn(username, pwd, false);
    if (reply?.error_code !== 0 || !isStillSignedIn(user)) return;
    // The connection has changed since: whoever noticed it signs in anew.
    if (isOffline !== get(isAnsweredHere)) return;
    configureApp(reply.data, isOffline, pwd);
  }
}

/** What the server has refused: trying it by itself again and again would only lock the account. */
let refused = "";

/**
 * Opens a new session in the place of one that is over, or leads to the sign-in, if somebody waits for
 * that. Resolves with false when no answer came.
 */
export async function openSession(isAwaited = true): Promise<boolean> {
  const user = get(userStore);
  const giveUp = () => {
    if (isAwaited && isStillSignedIn(user)) returnToSignIn();
  };
  if (user.isSocialLogin) {
    const options = { onDone() {}, onRefused: giveUp };
    const isAnswered = await above.signInByGoogle?.(options).finally(closeSyncLoader);
    return Boolean(isAnswered);
  }
  const { username, pwd } = (await getUserCredentails(user.user_id)) || {};
  // Whoever has signed in by hand since has another token.
  const known = `${username} ${pwd} ${user.auth_token}`;
  const isUseless = !isAwaited && known === refused;
  if (!username || !pwd || pwd === NO_PASSWORD || isUseless) {
    giveUp();
    return true;
  }
  const reply = await signIn(username, pwd, true);
  if (!reply) return false;
  if (!isStillSignedIn(user)) return true;
  if (reply.error_code === 0) {
    // A session that began here knows less of its user than the server does.
    updateUserStore(reply.data);
    closeSyncLoader();
  } else {
    // The password was changed elsewhere: only its owner knows the new one.
    refused = known;
    giveUp();
  }
  return true;
}
