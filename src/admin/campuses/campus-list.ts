import { SUPER_ADMIN_FILTER } from "../../core/constants";
import { ask, lookUp } from "../../core/server/ask";
import { serverWords } from "../../core/server/refusals";
import { send } from "../../core/server/send.svelte";
import { openSignInLink } from "../../core/session/open-sign-in-link";
import { Enum_Routs } from "../../core/routes";
import { temporaryUserStore } from "../../core/stores";
import type { TenantConfig } from "../../core/tenant";
import { everyPage, RecordList, type RecordPage } from "../record-list.svelte";

/** What the session of a campus administrator knows of the campus. */
type CampusSession = Pick<
  TenantConfig,
  | "school_family_id"
  | "is_cms_full_access"
  | "cms_roles"
  | "default_language"
  | "languages"
  | "is_user_creation"
> & { institution_id: TenantConfig["id"]; institution_name: TenantConfig["name"] };

declare module "../../core/server/api" {
  interface Operations {
    get_super_admin_institutions: {
      sends: { name: string; sort_by: "id"; order: "asc" | "desc"; page: number };
      gives: RecordPage<TenantConfig>;
    };
    jwt_campus_admin: { sends: CampusSession; gives: { auth_token: string } };
  }
}

export type CampusFilter = {
  search: string;
  /** A value of `CAMPUS_SORT_ENUM`. */
  sortType: string;
};

declare module "../../core/events" {
  interface EventDetails {
    SEARCH_USER: CampusFilter;
  }
}

export const NEWEST_FIRST: CampusFilter = { search: "", sortType: "id-desc" };

export const campusList = () =>
  new RecordList<TenantConfig, CampusFilter>({
    load: ({ search, sortType }, page) =>
      ask("get_super_admin_institutions", {
        name: search,
        sort_by: "id",
        order: sortType === "id-asc" ? "asc" : "desc",
        page,
      }),
    filter: NEWEST_FIRST,
    filterKey: SUPER_ADMIN_FILTER,
    pageKey: "campusPagination",
  });

/** All campuses that are called so: for `send`, which looks for a new one. */
export const campusesCalled = (name: string) =>
  everyPage((page) =>
    lookUp("get_super_admin_institutions", { name, sort_by: "id", order: "desc", page }),
  );

/** Works as the administrator of a campus, in a window of its own. */
export function openCampus(campus: TenantConfig): Promise<void> {
  // The new window finds it in its copy of this window's session.
  temporaryUserStore.update((session) => ({
    ...session,
    institution_created_on: campus.created_on,
  }));
  const { school_family_id } = campus;
  const fields = {
    institution_id: campus.id,
    is_cms_full_access: campus.is_cms_full_access,
    cms_roles: campus.cms_roles,
    institution_name: campus.name,
    default_language: campus.default_language,
    languages: campus.languages,
    is_user_creation: campus.is_user_creation,
  };
  const manner = { refusal: serverWords };
  const reply = send("jwt_campus_admin", { ...fields, school_family_id }, manner);
  return openSignInLink(Enum_Routs.CAMPUS_ADMIN.link, fields, reply);
}
