import { onDestroy } from "svelte";
import { get } from "svelte/store";
import { onceAnsweredAgain } from "../core/server/connectivity";
import { configStore } from "../core/tenant";
import { applyOwnTenant } from "./apply-tenant";

/**
 * The institution whose brand a page before the sign-in shows; nothing until it is known. Where no
 * answer came it is the maker's, until the server can be asked again. Without `anew` the server is
 * not asked for one that is in force already.
 */
export function followOwnTenant({ anew = true } = {}) {
  const known = get(configStore).config.at(0);
  let tenant = $state.raw(known);
  let isOpen = true;
  onDestroy(() => (isOpen = false));

  async function look() {
    if (!isOpen) return;
    tenant = await applyOwnTenant();
    if (!get(configStore).config.length) onceAnsweredAgain(look);
  }
  if (anew || !known) void look();

  return {
    get value() {
      return tenant;
    },
  };
}
