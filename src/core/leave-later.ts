import { get } from "svelte/store";
import type { NavigationContext } from "./records";
import { navigate } from "./router";
import { reloadPage } from "./session/session";
import { routerStore } from "./stores";

/**
 * The way on from the page that is open now, for when an answer has come: nobody is taken from
 * another one that they have gone to meanwhile. `about` names what the page is about, where its
 * address doesn't.
 */
export function leaveLater(about?: keyof NavigationContext): typeof navigate {
  const place = () => JSON.stringify([location.pathname, about && get(routerStore)[about]]);
  const page = place();
  let hasLed = false;
  return (address, how) => {
    if (place() === page) {
      hasLed = true;
      navigate(address, how);
    } else if (location.pathname === address && !hasLed) {
      // Whoever has gone there already sees what was there before.
      reloadPage();
    }
  };
}
