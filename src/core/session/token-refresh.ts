import dayjs from "dayjs";
import { get } from "svelte/store";
import { above } from "../above";
import { OFFLINE_TOKEN } from "../constants";
import { host } from "../host/host";
import { callWebAPI, replyOf } from "../server/api";
import { isConnected } from "../server/offline";
import { gateway } from "../server/gateway-state";
import type { UserSession } from "../records";
import { isSameSession, storedUser, takeTokens } from "./other-windows";
import { returnToSignIn, startTokenRefresh } from "./session";
import { temporaryUserStore, updateUserStore, userStore } from "../stores";
import { isTimeDifferenceGreaterThanEqual5Minutes } from "../values/time";

const REFRESH_WITHIN_MINUTES = 30;

declare module "../server/api" {
  interface Operations {
    refresh_token: { sends: object; gives: Tokens | null };
  }
}

type Tokens = {
  error_code?: number;
  auth_token?: string;
  refresh_token?: string;
  token_exp?: string;
};

/** The newest refresh; settled unless it is under way. */
let refresh = Promise.resolve();
export const refreshSettled = () => refresh;

/** A token serves once: a second refresh with it would be refused. */
let tokenInUse = "";

/** Replaces the session's tokens now; settles when the server has answered or was out of reach. */
export function renewSession(): Promise<void> {
  refreshSession(get(userStore).refresh_token);
  return refresh;
}

function refreshSession(token: string | undefined): void {
  // The server would end a session that it has never seen, and the user works on the device's data.
  if (!token || token === OFFLINE_TOKEN || token === tokenInUse) return;
  tokenInUse = token;
  refresh = renewTokens(token).finally(() => {
    if (tokenInUse === token) tokenInUse = "";
  });
}

async function renewTokens(token: string): Promise<void> {
  const before = get(userStore);
  const reply = await replyOf(
    callWebAPI(
      "refresh_token",
      { customHeader: { Authorization: `Bearer ${token}` }, isForcedOnline: true },
      false,
    ),
  );
  // A late reply must not bring back a session that has ended or changed hands since, be it in
  // another window.
  const user = get(userStore);
  const stored = storedUser();
  const isOver =
    !user.auth_token || !isSameSession(user, before) || (stored && !isSameSession(stored, user));
  if (!reply?.data || isOver) return;

  const { error_code, auth_token, refresh_token, token_exp } = reply.data;
  if (error_code === -1) {
    // A session that came by a link does not live by this token.
    if (user.refresh_token !== token || get(temporaryUserStore).auth_token) return;
    if (stored?.refresh_token && stored.refresh_token !== token) takeTokens(stored);
    else if (host.device) void signInByDevice();
    else returnToSignIn();
  } else if (auth_token) {
    const storage_time = dayjs().format("YYYY-MM-DD HH:mm");
    updateUserStore({ auth_token, refresh_token, token_exp, storage_time });
  }
}

/** A device knows how to sign its user in, however long it lay in a drawer. */
async function signInByDevice(): Promise<void> {
  const refused = gateway.header.Authorization;
  await above.silentLogin?.(refused);
  if (isConnected() && gateway.header.Authorization === refused) returnToSignIn();
}

function isDue({ storage_time, token_exp }: UserSession): boolean {
  if (storage_time && !isTimeDifferenceGreaterThanEqual5Minutes(storage_time, undefined)) {
    return false;
  }
  if (typeof token_exp !== "string" || token_exp.length <= 1) return false;
  return dayjs.utc(token_exp).diff(dayjs.utc(), "minute") < REFRESH_WITHIN_MINUTES;
}

/** Keeps the session's token fresh: on changes of the user, when the user comes back, by the clock. */
export function keepTokenFresh(): void {
  let lastRefreshToken = "";
  const refreshIfDue = (user: UserSession) => isDue(user) && refreshSession(user.refresh_token);
  userStore.subscribe((user) => {
    refreshIfDue(user);
    if (user.refresh_token) lastRefreshToken = user.refresh_token;
  });
  // The clock of the page stands still while the machine sleeps, and the token runs out all the same.
  for (const event of ["focus", "visibilitychange"]) {
    globalThis.addEventListener?.(event, () => {
      // Another window that came back at the same time would send the same token.
      if (document.hasFocus()) refreshIfDue(get(userStore));
    });
  }
  startTokenRefresh(() => refreshSession(lastRefreshToken));
}
