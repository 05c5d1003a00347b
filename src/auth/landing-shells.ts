import { checkForTenant } from "../core/editions";

/** Two editions have a landing page of their own in the place of a frame around the sign-in. */
const SHELLS = {
  zep: () => import("../public-pages/VelmontLandingShell.svelte"),
  tirel: () => import("../public-pages/TirelLandingShell.svelte"),
  lms: undefined,
};

export const landingShell = () => SHELLS[checkForTenant()];
