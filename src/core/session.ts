import { endLinkSession, gateway } from "./gateway-state";
import { navigate } from "./router";
import { Enum_Routs } from "./routes";
import {
  certificateShownStore,
  credentialsStore,
  filterStore,
  gradesStore,
  nomenclatureStore,
  regionsStore,
  rememberstore,
  routerStore,
  subjectsStore,
  userStore,
} from "./stores";

const REFRESH_EVERY = 18 * 60_000;
const RELOAD_DELAY = 500;

let refreshInterval: ReturnType<typeof setInterval> | undefined;

/** Runs until the first sign-out; it starts again with the program. */
export function startTokenRefresh(refresh: () => void): void {
  stopTokenRefresh();
  refreshInterval = setInterval(refresh, REFRESH_EVERY);
}

function stopTokenRefresh(): void {
  clearInterval(refreshInterval);
}

/**
 * Ends the session on this device. Local storage is emptied; what a sign-out keeps is written
 * back by setting its store again. Callers go to "/login" themselves.
 */
export function logoutUser(): void {
  routerStore.set({});
  localStorage.clear();
  subjectsStore.set(null);
  userStore.set({});
  filterStore.set(null);
  gradesStore.set([]);
  regionsStore.set([]);
  nomenclatureStore.set({});
  rememberstore.update((value) => ({ ...value }));
  credentialsStore.update((value) => ({ ...value }));
  if (!gateway.offlineModeAllowed) certificateShownStore.update((value) => ({ ...value }));
  endLinkSession();
  stopTokenRefresh();
}

/** Creates the current page anew with the stores as they are, without reloading the program. */
export function reloadPage(): void {
  const { pathname } = location;
  const { title } = document;
  navigate(Enum_Routs.REFRESH.link, { replace: true });
  setTimeout(() => {
    if (pathname === Enum_Routs.REFRESH.link) return;
    document.title = title;
    navigate(pathname, { replace: true });
  }, RELOAD_DELAY);
}
