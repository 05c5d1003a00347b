import { checkForTenant } from "../../core/editions";

/** Two editions have a landing page of their own in the place of a frame around the sign-in. */
const SHELLS = {
  zep: () => import("./VelmontLandingShell.svelte"),
  tirel: () => import("./TirelLandingShell.svelte"),
  lms: undefined,
};

export const landingShell = () => SHELLS[checkForTenant()];
