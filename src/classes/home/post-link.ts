import { get } from "svelte/store";
import { navigate } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { refuseForeignLink } from "../../core/session/session";
import { commonStore, emailStore, updateRouterStore, userStore } from "../../core/stores";
import { getUrlParams } from "../../core/values/addresses";
import { readEmailLink } from "../../core/values/compact-values";
import { classContext, loadClasses, rememberClassOptions } from "../../class-list/class-list";

export const isPostLink = () => getUrlParams("code") !== null;

/**
 * Takes over what the link of an e-mail about a post says, as if a page had led to the post. Whether
 * the class can be shown now; nothing when the classes did not come.
 */
export async function followPostLink(): Promise<boolean | undefined> {
  const link = readEmailLink();
  if (refuseForeignLink(link)) {
    emailStore.set({ classes: "[]" });
    return false;
  }
  const classes = await loadClasses();
  if (!classes) return;
  // Somebody may have gone elsewhere meanwhile.
  if (!isPostLink()) return false;
  const found = classes.find(({ class_id }) => String(class_id) === link.c);
  updateRouterStore({ ...classContext(found ?? { class_id: link.c }), selectedTab: 0 });
  rememberClassOptions(classes);
  commonStore.update((common) => ({ ...common, post_id: Number.parseInt(link.p ?? "", 10) }));
  navigate(`/${get(userStore).active_role}${Enum_Routs.CLASS_DASHBOARD.link}`, { replace: true });
  return true;
}
