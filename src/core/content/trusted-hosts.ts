import { get } from "svelte/store";
import { CONTENT_HOST, MAKER_DOMAINS, PARTNER_GAMES_HOST, PLAYER_HOSTS } from "../settings";
import { userStore } from "../stores";

const readAddress = (address: string) =>
  new URL(address, globalThis.location?.href ?? "http://localhost");

/** Whether somebody is the program's own host or the content service. */
export const isOwnOrigin = (origin: string) =>
  origin === readAddress("/").origin || origin === readAddress(CONTENT_HOST).origin;

/**
 * The session's token for whoever answers at an address, and nothing for a stranger: whoever makes an
 * assignment or a game also stores where it lies. The address must be as complete as it will be
 * opened, or it may lead elsewhere.
 */
export function tokenFor(address: string | undefined): string {
  if (!address) return "";
  const { origin, hostname } = readAddress(address);
  const isKnown =
    isOwnOrigin(origin) ||
    [PARTNER_GAMES_HOST, ...MAKER_DOMAINS, ...PLAYER_HOSTS].some((name) =>
      `.${hostname}`.endsWith(`.${name}`),
    );
  return (isKnown && get(userStore).auth_token) || "";
}
