import dayjs from "dayjs";
import { get } from "svelte/store";
import { above, register } from "../above";
import { OFFLINE_TOKEN } from "../constants";
import { host } from "../host/host";
import { callWebAPI } from "../server/api";
import { gateway } from "../server/gateway-state";
import type { HeaderSet, RequestFailure } from "../server/transport";
import type { UserSession } from "../records";
import { isSameSession, storedUser, takeNewerTokens, takeTokens } from "./other-windows";
import { returnToSignIn, startTokenRefresh } from "./session";
import { temporaryUserStore, updateUserStore, userStore } from "../stores";
import { oneAtATime } from "../values/one-at-a-time";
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

/** The newest renewal, settled unless it is under way; false when no answer came. */
let renewal = Promise.resolve(true);
export const refreshSettled = () => renewal;

/** A token serves once: a second renewal with it would be refused. */
let tokenInUse = "";

/** One renewal serves all who need it. Resolves with false when no answer came. */
function renewSession(token = get(userStore).refresh_token): Promise<boolean> {
  // The server has never seen a session that was opened without it.
  if (!token || token === OFFLINE_TOKEN) return Promise.resolve(true);
  if (token !== tokenInUse) {
    tokenInUse = token;
    renewal = renew(token).finally(() => {
      if (tokenInUse === token) tokenInUse = "";
    });
  }
  return renewal;
}

const TRY_AGAIN_AFTER = 1000;
const pause = () => new Promise((resolve) => setTimeout(resolve, TRY_AGAIN_AFTER));

async function renew(token: string): Promise<boolean> {
  const before = get(userStore);
  // One window after the other; browsers have no locks for an insecure origin.
  const attempt = () => {
    const locks = globalThis.navigator?.locks;
    return locks
      ? locks.request("token-refresh", () => renewTokens(token, before))
      : renewTokens(token, before);
  };
  if (await attempt()) return true;
  // The line of a machine that has just woken up comes a moment later.
  await pause();
  return attempt();
}

/** The session has ended or changed hands since, be it in another window. */
function isOver(before: UserSession): boolean {
  const user = get(userStore);
  const stored = storedUser();
  const isStored = !stored || isSameSession(stored, user);
  return !user.auth_token || !isSameSession(user, before) || !isStored;
}

/** Resolves with false when no answer came. */
async function renewTokens(token: string, before: UserSession): Promise<boolean> {
  if (isOver(before)) return true;
  takeNewerTokens(storedUser());
  if (get(userStore).auth_token !== before.auth_token) return true;

  const customHeader = { Authorization: `Bearer ${token}` };
  const call = callWebAPI("refresh_token", { customHeader, isForcedOnline: true });
  const reply = await call.catch(({ status }: RequestFailure) => status ?? 0);
  if (typeof reply === "number") return reply >= 400 && reply < 500;

  const { error_code, auth_token, refresh_token, token_exp } = reply.data ?? {};
  const isRefused = error_code === -1;
  // Another window may have used the token, and is about to store what it got for it.
  if (isRefused) await pause();
  if (isOver(before)) return true;
  if (isRefused && get(userStore).refresh_token === token) {
    const stored = storedUser();
    if (stored?.refresh_token && stored.refresh_token !== token) takeTokens(stored);
    // What the server gave for it may never have come, where a window was closed or reloaded meanwhile.
    // The session goes on while its present token is good, and nobody is taken from their work.
    else updateUserStore({ refresh_token: "" });
  } else if (auth_token) {
    const storage_time = dayjs().format("YYYY-MM-DD HH:mm");
    updateUserStore({ auth_token, refresh_token, token_exp, storage_time });
  }
  return true;
}

/** A device knows how to sign its user in, however long it lay in a drawer. */
const signInByDevice = oneAtATime(async (isAwaited: boolean) => above.silentLogin!(isAwaited));

/** Gets a token in the place of one that the server refused, or leads to the sign-in. */
async function replaceToken(refused: HeaderSet[string], isAwaited: boolean): Promise<boolean> {
  const isReplaced = () => gateway.header.Authorization !== refused;
  if (isReplaced()) return true;
  if (!get(temporaryUserStore).auth_token) {
    const before = get(userStore);
    if (!(await renewSession())) return false;
    // What another window has stored since is nobody's here to end.
    if (isReplaced() || isOver(before)) return true;
    if (host.device && above.silentLogin) {
      const isAnswered = await signInByDevice(isAwaited);
      // Nobody may have waited for the one that was under way already: it has led nobody to the sign-in.
      if (!isAnswered || isReplaced() || isOver(before)) return isAnswered;
    }
  }
  if (isAwaited) returnToSignIn();
  return true;
}
register({ replaceToken });

function isDue({ storage_time, token_exp }: UserSession): boolean {
  if (storage_time && !isTimeDifferenceGreaterThanEqual5Minutes(storage_time, undefined)) {
    return false;
  }
  if (typeof token_exp !== "string" || token_exp.length <= 1) return false;
  return dayjs.utc(token_exp).diff(dayjs.utc(), "minute") < REFRESH_WITHIN_MINUTES;
}

/** Keeps the session's token fresh: on changes of the user, when the user comes back, by the clock. */
export function keepTokenFresh(): void {
  function refreshIfDue(user: UserSession) {
    if (isDue(user)) renewSession(user.refresh_token).catch(console.error);
  }
  userStore.subscribe(refreshIfDue);
  // The clock of the page stands still while the machine sleeps, and the token runs out all the
  // same. Its line may come back later than its user.
  for (const event of ["focus", "visibilitychange", "online"]) {
    globalThis.addEventListener?.(event, () => {
      // Another window that came back at the same time would send the same token.
      if (document.hasFocus()) refreshIfDue(get(userStore));
    });
  }
  startTokenRefresh(() => renewSession().catch(console.error));
}
