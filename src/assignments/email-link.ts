import { get } from "svelte/store";
import { navigate } from "../core/router";
import { refuseForeignLink } from "../core/session/session";
import { routerStore, updateRouterStore } from "../core/stores";
import { getUrlParams } from "../core/values/addresses";
import { readEmailLink } from "../core/values/compact-values";

/**
 * Takes over what an e-mail's link says, as if the list of assignments had led to the page. False for
 * somebody else's link, which ends the session.
 */
export function takeEmailLink(page: string, list: string): boolean {
  if (getUrlParams("code") === null) return true;
  const link = readEmailLink();
  if (refuseForeignLink(link)) return false;
  const assignment_id = Number.parseInt(link.a ?? "", 10) || get(routerStore).assignment_id;
  updateRouterStore({ assignment_id, back_url: list, ...(link.s_u && { user_id: link.s_u }) });
  navigate(page, { replace: true });
  return true;
}
