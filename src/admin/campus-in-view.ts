import { get } from "svelte/store";
import { isGone } from "../core/gone";
import type { Id } from "../core/records";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { routerStore, temporaryUserStore, userStore } from "../core/stores";

/** The campus whose classes and users are kept, and the addresses where that is done. */
type CampusInView = {
  id: Id;
  is_cms_full_access: boolean;
  /** The authoring roles that it offers, joined by commas. */
  cms_roles: string;
  addClass: string;
  addUser: string;
  /** Where the forms lead back to. */
  classes: string;
  users: string;
};

/** The own institution, or the one that a sign-in link opened in this window. */
export function ownInstitution() {
  const link = get(temporaryUserStore);
  return link.institution_id ? link : get(userStore);
}

/**
 * A campus administrator keeps the own campus, a school administrator the one that was chosen among
 * the cards; without a choice, or after its deletion, the program goes back to them.
 */
export function campusInView(): CampusInView {
  const { institution_id = 0, is_cms_full_access, cms_roles } = ownInstitution();
  if (location.pathname.startsWith(Enum_Routs.CAMPUS_ADMIN.link)) {
    return {
      id: institution_id,
      is_cms_full_access: Number(is_cms_full_access) === 1,
      cms_roles: cms_roles ?? "",
      addClass: Enum_Routs.CAMPUS_ADMIN_ADD_CLASS.link,
      addUser: Enum_Routs.CAMPUS_ADMIN_ADD_USER.link,
      classes: Enum_Routs.CAMPUS_ADMIN_CLASSES.link,
      users: Enum_Routs.CAMPUS_ADMIN_USERS.link,
    };
  }
  const { campus } = get(routerStore);
  if (!campus || isGone(`campus ${campus.id}`))
    navigate(Enum_Routs.SCHOOL_ADMIN_CAMPUSES.link, { replace: true });
  return {
    id: campus?.id ?? 0,
    is_cms_full_access: Number(campus?.is_cms_full_access) === 1,
    cms_roles: cms_roles ?? "",
    addClass: Enum_Routs.SCHOOL_ADMIN_ADD_CLASS.link,
    addUser: Enum_Routs.SCHOOL_ADMIN_ADD_USER.link,
    classes: Enum_Routs.SCHOOL_ADMIN_CAMPUS_DETAILS.link,
    users: Enum_Routs.SCHOOL_ADMIN_CAMPUS_DETAILS.link,
  };
}
