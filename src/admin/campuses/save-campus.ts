import { getLang } from "../../core/language";
import type { Id } from "../../core/records";
import { lookUp } from "../../core/server/ask";
import { serverWords } from "../../core/server/refusals";
import { send } from "../../core/server/send.svelte";
import { showToast } from "../../core/toast";
import { campusesCalled } from "./campus-list";
import { campusAsSent, type CampusFormRecord, type SentCampus } from "./campus-record";
import { type ContentInstitution, roleType, sharedRepository } from "./content-institution";

declare module "../../core/server/api" {
  interface Operations {
    add_super_admin_institution: { sends: SentCampus; gives: { institution_id: Id } };
    update_super_admin_institution: {
      sends: SentCampus & { contact_email: string | undefined };
      gives: unknown;
    };
  }
}

/** Resolves with the number of the new campus, of which the content service has yet to hear. */
export async function addCampus(form: CampusFormRecord): Promise<Id | undefined> {
  const added = await send("add_super_admin_institution", campusAsSent(form), {
    refusal: serverWords,
    alike: async ({ name }) =>
      (await campusesCalled(name)).map(({ id }) => ({ institution_id: id })),
  });
  return added?.data.institution_id;
}

/** Resolves with whether the content service knows a new campus. */
export async function addContent(
  { institution_id, name, cms_roles }: CampusFormRecord,
  hasRepository: boolean,
): Promise<boolean> {
  const content = {
    institution_id,
    institution_name: name,
    role_type: roleType(cms_roles),
    ...sharedRepository(hasRepository),
  };
  const added = await send("add_cms_institution", content, {
    done: "cms_institute_added_msg",
    refusal: serverWords,
    find: async () =>
      (await lookUp("get_cms_institution", { institution_id })).institution_name !== undefined,
  });
  if (added) showToast(getLang("campus_added_msg"), true);
  return Boolean(added);
}

type Ask = () => Promise<ContentInstitution | undefined>;

async function changeContent(ask: Ask, changes: Partial<ContentInstitution>): Promise<boolean> {
  const content = await ask();
  if (!content) {
    showToast(getLang("unable_to_connect"));
    return false;
  }
  const changed = { ...content, ...changes };
  if (JSON.stringify(changed) === JSON.stringify(content)) return true;
  const manner = { done: "cms_institute_updated_msg", refusal: serverWords } as const;
  return Boolean(await send("update_cms_institution", changed, manner));
}

/**
 * Resolves with whether both services know the campus as it is now; else all of it can be sent again.
 * `opened` is the form as it was opened, `ask` gives what the content service knew then.
 */
export async function updateCampus(
  form: CampusFormRecord,
  opened: CampusFormRecord,
  ask: Ask,
  hasRepository?: boolean,
): Promise<boolean> {
  const { contact_email } = form;
  // Nothing else says that the last domain is gone.
  const domains = opened.domain_name && { domain_name: "" };
  const fields = { ...domains, ...campusAsSent(form), contact_email };
  const manner = { refusal: serverWords };
  if (!(await send("update_super_admin_institution", fields, manner))) return false;

  const changes: Partial<ContentInstitution> = {
    ...(form.name !== opened.name && { institution_name: form.name }),
    ...(form.cms_roles !== opened.cms_roles && { role_type: roleType(form.cms_roles) }),
    ...(hasRepository !== undefined && sharedRepository(hasRepository)),
  };
  if (Object.keys(changes).length > 0 && !(await changeContent(ask, changes))) return false;
  showToast(getLang("campus_updated_msg"), true);
  return true;
}
