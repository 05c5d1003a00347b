import { EnumRoles } from "../enums";
import { matchPath, navigate } from "../router";
import { Enum_Routs } from "../routes";
import { filterStore, temporaryUserStore } from "../stores";

const leadsTo = ({ link }: { link: string }) => matchPath(link, location.pathname);

/**
 * A campus or a school that an administrator or a head opened in a window of its own: the link
 * brings a session for this window. Returns the role it opens, or nothing without such a link.
 */
export function takeSignInLink(): string | undefined {
  const address = new URL(location.href);
  const parameters = address.searchParams;
  const token = parameters.get("jwt");
  const isCampus = leadsTo(Enum_Routs.CAMPUS_ADMIN_MAIN);
  if (token === null || !(isCampus || leadsTo(Enum_Routs.PRINCIPAL_MAIN))) return;

  const field = (name: string) => parameters.get(name) ?? "";
  const active_role = isCampus ? EnumRoles.CAMPUS_ADMIN : EnumRoles.PRINCIPAL;
  temporaryUserStore.update((session) => ({
    ...session,
    active_role,
    auth_token: token,
    institution_id: field("institution_id"),
    is_cms_full_access: field("is_cms_full_access"),
    cms_roles: field("cms_roles"),
    institution_name: field("institution_name").replaceAll("%20", " "),
    default_language: field("default_language"),
    languages: field("languages"),
    is_user_creation: field("is_user_creation"),
  }));

  if (isCampus) filterStore.set({});

  // From here on the token lives in the session's storage alone, not in the address.
  parameters.delete("jwt");
  navigate(address.pathname + address.search + address.hash, { replace: true });
  return active_role;
}
