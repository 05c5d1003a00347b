import { get } from "svelte/store";
import type { HeaderSet } from "./transport";
import { EnumRoles } from "../enums";
import { LanguageStore } from "../language";
import type { UserSession } from "../records";
import { temporaryUserStore, userStore } from "../stores";

/** What the request gateway decides by. It follows the stores, so a call reads it as it is now. */
export const gateway = {
  /** Carried by operations that need authentication. */
  header: {} as HeaderSet,
  system_language: 0 as number | string,
  /** The user for whom the local database answers; empty in a session opened from a link. */
  user_data: undefined as (UserSession & { prole: 0 | 1 }) | undefined,
};

/** In a window that a sign-in link has opened, the session of the link goes before the stored one. */
function followSession() {
  const user = get(userStore);
  const linkToken = get(temporaryUserStore).auth_token;
  const token = linkToken || user.auth_token;
  if (token) gateway.header.Authorization = `Bearer ${token}`;
  else delete gateway.header.Authorization;
  gateway.user_data = linkToken
    ? undefined
    : { ...user, prole: user.active_role === EnumRoles.LEARNER ? 0 : 1 };
}
userStore.subscribe(followSession);
temporaryUserStore.subscribe(followSession);

LanguageStore.subscribe((chosen) => {
  gateway.system_language = chosen.currentSystemLanguageValue || 0;
  gateway.header.language = gateway.system_language;
});
