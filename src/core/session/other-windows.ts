import { get } from "svelte/store";
import { keepOpenForms } from "../drafts";
import { local } from "../persist";
import type { UserSession } from "../records";
import { Enum_Routs } from "../routes";
import { forgetInWindow, routerStore, updateUserStore, userStore } from "../stores";
import { isSameId } from "../values/same-id";

/**
 * The windows of a browser share its storage, and with it one signed-in user: the last sign-in or
 * sign-out counts for all of them.
 */

/** The user as another window may have stored it since; nothing where storage is empty. */
export const storedUser = (): UserSession | null => JSON.parse(local.getItem("user") ?? "null");

const isSamePerson = (one: UserSession, other: UserSession) => isSameId(one.user_id, other.user_id);

/** A role is switched by a new session. */
export const isSameSession = (one: UserSession, other: UserSession) =>
  isSamePerson(one, other) && one.active_role === other.active_role;

/** Goes on with the tokens of the same session in another window: each serves once. */
export function takeTokens({ auth_token, refresh_token, token_exp, storage_time }: UserSession) {
  updateUserStore({ auth_token, refresh_token, token_exp, storage_time });
}

const isNewer = (one: UserSession, other: UserSession) =>
  Boolean(one.auth_token) && String(one.token_exp ?? "") > String(other.token_exp ?? "");

/** A session is renewed in one window for all of them. */
export function takeNewerTokens(other: UserSession | null): void {
  const user = get(userStore);
  if (other && isSameSession(other, user) && isNewer(other, user)) takeTokens(other);
}

/** `written` is what another window has stored just now. */
function follow(written?: string | null): void {
  const user = get(userStore);
  const stored = storedUser();
  if (!user.auth_token || !stored) return;
  if (!isSameSession(stored, user)) {
    keepOpenForms();
    // Nothing of the former user may be left in memory, from where it would be stored again.
    forgetInWindow();
    routerStore.set({});
    location.replace((isSamePerson(stored, user) ? Enum_Routs.MAIN : Enum_Routs.LOGIN).link);
  } else if (written) {
    takeNewerTokens(JSON.parse(written));
  }
}

/** Ends the session of this window when its user is no longer the stored one. */
export function followOtherWindows(): void {
  addEventListener("storage", ({ key, newValue }) => {
    // Without a key, all of it was emptied.
    if (key === null || key === "user") follow(newValue);
  });
  // A page that the browser had put aside has heard nothing.
  addEventListener("pageshow", () => follow());
}
