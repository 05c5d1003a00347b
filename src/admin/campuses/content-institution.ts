import type { Id } from "../../core/records";
import { callWebAPI } from "../../core/server/api";
import { askForReply } from "../../core/server/ask";
import type { Switch } from "../../core/tenant";
import { getdefaultRepo } from "../../tenants/apply-tenant";

/** What the content service knows of a campus. */
export type ContentInstitution = {
  institution_id: Id;
  institution_name: string;
  /** Its authors work in the maker's own repository… */
  is_qm_repository: Switch;
  /** …or in this one, an id and a name; without either in one of their own. */
  default_repo: string;
  role_type: number;
};

declare module "../../core/server/api" {
  interface Operations {
    get_cms_institution: {
      sends: { institution_id: Id };
      gives: Partial<Omit<ContentInstitution, "is_qm_repository">> & {
        /** Spelt so by the service. */
        is_qm_respository?: Switch;
      };
    };
    add_cms_institution: { sends: ContentInstitution; gives: unknown };
    update_cms_institution: { sends: ContentInstitution; gives: unknown };
  }
}

const MAKERS_REPOSITORY = "98|QM";

/** The repository that campuses of this host share, or none. */
export function sharedRepository(isShared: boolean) {
  const repository = getdefaultRepo();
  const isMakers = repository === MAKERS_REPOSITORY;
  return {
    is_qm_repository: (isShared && isMakers ? 1 : 0) as Switch,
    default_repo: isShared && !isMakers ? repository : "",
  };
}

export const roleType = (cms_roles: string) => (cms_roles === "cd,cr" ? 0 : 1);

/**
 * A campus that the service doesn't know is made known to it, and asked for once more. Says nothing of
 * a failure: it may be that nobody has pressed anything.
 */
export async function loadContentInstitution(
  institution_id: Id,
  institution_name: string,
  isAdded = false,
): Promise<ContentInstitution | undefined> {
  const reply = await askForReply("get_cms_institution", { institution_id, isMute: true });
  if (reply?.error_code === -1 && !isAdded) {
    const { default_repo } = sharedRepository(true);
    const fields = { institution_id, institution_name, is_qm_repository: 0, role_type: 0 } as const;
    const call = callWebAPI("add_cms_institution", { ...fields, default_repo, isMute: true });
    const added = await call.catch(console.warn);
    if (added?.error_code !== 0) return;
    return loadContentInstitution(institution_id, institution_name, true);
  }
  if (!reply?.data || reply.error_code === -1) return;
  const { data } = reply;
  return {
    institution_id,
    institution_name: data.institution_name ?? "",
    is_qm_repository: Number(data.is_qm_respository) ? 1 : 0,
    default_repo: data.default_repo ?? "",
    role_type: Number(data.role_type),
  };
}
