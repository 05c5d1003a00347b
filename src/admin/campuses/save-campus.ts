import type { Id } from "../../core/records";
import { callWebAPI } from "../../core/server/api";
import { tellChange } from "../replies";
import { campusAsSent, type CampusFormRecord, type SentCampus } from "./campus-record";
import {
  type ContentInstitution,
  loadContentInstitution,
  roleType,
  sharedRepository,
} from "./content-institution";

declare module "../../core/server/api" {
  interface Operations {
    add_super_admin_institution: { sends: SentCampus; gives: { institution_id: Id } };
    update_super_admin_institution: {
      sends: SentCampus & { contact_email: string | undefined };
      gives: unknown;
    };
  }
}

/** `hasRepository` is what was chosen, if anything was. */
export async function addCampus(form: CampusFormRecord, hasRepository = false): Promise<boolean> {
  const call = callWebAPI("add_super_admin_institution", campusAsSent(form));
  const added = await tellChange(call, "campus_added_msg");
  if (!added) return false;
  const content = {
    institution_id: added.data.institution_id,
    institution_name: form.name,
    role_type: roleType(form.cms_roles),
    ...sharedRepository(hasRepository),
  };
  void tellChange(callWebAPI("add_cms_institution", content), "cms_institute_added_msg");
  return true;
}

type Asked = Promise<ContentInstitution | undefined>;

/** What the service knew before may still be on its way here, or its reply was lost. */
async function changeContent(
  { institution_id, name }: CampusFormRecord,
  asked: Asked,
  changes: Partial<ContentInstitution>,
) {
  const content = (await asked) ?? (await loadContentInstitution(institution_id, name));
  const changed = { ...content, ...changes } as ContentInstitution;
  if (!content || JSON.stringify(changed) === JSON.stringify(content)) return;
  await tellChange(callWebAPI("update_cms_institution", changed), "cms_institute_updated_msg");
}

/** `opened` is the form as it was opened, `content` what the content service knew then. */
export async function updateCampus(
  form: CampusFormRecord,
  opened: CampusFormRecord,
  content: Asked,
  hasRepository?: boolean,
): Promise<boolean> {
  const { contact_email } = form;
  // Nothing else says that the last domain is gone.
  const domains = opened.domain_name && { domain_name: "" };
  const fields = { ...domains, ...campusAsSent(form), contact_email };
  const call = callWebAPI("update_super_admin_institution", fields);
  if (!(await tellChange(call, "campus_updated_msg"))) return false;

  const changes: Partial<ContentInstitution> = {
    ...(form.name !== opened.name && { institution_name: form.name }),
    ...(form.cms_roles !== opened.cms_roles && { role_type: roleType(form.cms_roles) }),
    ...(hasRepository !== undefined && sharedRepository(hasRepository)),
  };
  if (Object.keys(changes).length > 0) void changeContent(form, content, changes);
  return true;
}
