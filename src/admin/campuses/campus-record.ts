import type { Id } from "../../core/records";
import type { Switch, TenantConfig } from "../../core/tenant";
import { validateEmailFormat, validatePhoneNumber } from "../../core/values/validation";
import type { FormRules } from "../../ui/form-rules";

/** A campus as its form holds it. */
const NEW_CAMPUS = {
  name: "",
  address: "",
  profile_picture: "",
  contact_number: "",
  contact_email_address: "",
  city: "",
  branch_id: "" as string | null,

  /** 0 for none, and for one that has only a name so far. */
  school_family_id: 0 as Id,
  school_family_name: "",
  school_family_region_id: 0 as Id,
  school_family_region_name: "",

  /** Lists are joined by commas. */
  available_lessons: "",
  languages: "",
  default_language: "" as number | "",
  domain_name: "",

  attendance_mode: 0,
  offline_server_model: 0,
  lms_model_type: 0,

  cms_roles: "",
  is_cms_full_access: 0 as Switch,
  is_b2c_enabled: 0 as Switch,
  /** Here 1 lets people change their names; the stored field says the opposite. */
  is_name_disabled: 0 as Switch,
  /** Here 1 shows the class feed; the stored field says the opposite. */
  is_stream_disabled: 0 as Switch,
  is_learner_stream_enabled: 0 as Switch,
  is_tour_guide: 0 as Switch,
  is_user_creation: 0 as Switch,
  allow_white_box: 0 as Switch,
  is_qm_label_disabled: 0 as Switch,
  is_exam_mode: 0 as Switch,
  is_assignment_disabled: 0 as Switch,
  is_institution_level_login: 0 as Switch,

  navbar_logo: "",
  /** Stands for the "dark" of `qm_logo_theme`. */
  qm_logo_theme_toggle: 0 as Switch,
  landing_page_text: "",
  background_color: "#3D434F",
  tagline_text_color: "#ffffff",
  primary_text_color: "#ffffff",
  secondary_text_color: "#05b027",
  secondary_color: "#cafcca",
  primary_color: "#05b027",

  roles_alias: "",
};

export type CampusFormRecord = typeof NEW_CAMPUS & {
  institution_id: Id;
  /** Of a stored campus: the address that it was opened with. */
  contact_email?: string;
};

export const newCampus = (institution_id: Id): CampusFormRecord => ({
  ...NEW_CAMPUS,
  institution_id,
});

const turned = (flag: unknown): Switch => (Number(flag) === 1 ? 0 : 1);

/** The form of a stored campus. What the record lacks is as in a new campus. */
export function buildCampusUpdatePayload(campus: TenantConfig): CampusFormRecord {
  const form: Record<string, unknown> = newCampus(campus.id);
  for (const [name, value] of Object.entries(campus)) {
    const isKnown = name in NEW_CAMPUS && value !== null && value !== undefined && value !== "";
    // Some records hold their numbers as text.
    if (isKnown) form[name] = typeof form[name] === "number" ? Number(value) : value;
  }
  return {
    ...(form as CampusFormRecord),
    contact_email: campus.contact_email_address,
    default_language: Number(campus.default_language ?? 0),
    is_name_disabled: turned(campus.is_name_disabled),
    is_stream_disabled: turned(campus.is_stream_disabled),
    qm_logo_theme_toggle: campus.qm_logo_theme === "dark" ? 1 : 0,
  };
}

/** An institution's own names for roles; those that aren't in use are sent as none. */
function rolesAlias(text: string): string {
  try {
    const names = JSON.parse(text);
    return Number(names?.is_custom_nomenclature) ? JSON.stringify(names) : "{}";
  } catch {
    return "{}";
  }
}

/** What the server is sent. */
export function campusAsSent({ domain_name, ...form }: CampusFormRecord) {
  const domains = domain_name
    .split(",")
    .map((name) => name.trim().replace(/^https?:\/\//, ""))
    .filter(Boolean);
  return {
    ...form,
    ...(domains.length > 0 && { domain_name: domains.join() }),
    // The name of a family that is known would make a second one.
    school_family_name: Number(form.school_family_id) ? "" : form.school_family_name,
    is_name_disabled: turned(form.is_name_disabled),
    is_stream_disabled: turned(form.is_stream_disabled),
    qm_logo_theme: form.qm_logo_theme_toggle ? ("dark" as const) : ("light" as const),
    languages: form.languages || "0",
    default_language: Number(form.default_language),
    branch_id: Number(form.branch_id) ? form.branch_id : null,
    roles_alias: rolesAlias(form.roles_alias),
  };
}
export type SentCampus = ReturnType<typeof campusAsSent>;

export const campusRules: FormRules<CampusFormRecord> = {
  name: ({ name }) => !name && "campusname_required",
  address: ({ address }) => !address && "address_required",
  city: ({ city }) => !city && "city_required",
  contact_number({ contact_number: text }) {
    if (!text) return "contact_required";
    return !validatePhoneNumber(text) && "contact_no_invalid";
  },
  contact_email_address({ contact_email_address: text }) {
    if (!text) return "contact_email_address_required";
    return !validateEmailFormat(text) && "contact_email_address_invalid";
  },
  school_family_id: (form) =>
    !Number(form.school_family_id) && !form.school_family_name && "school_family_required",
  cms_roles: ({ cms_roles }) => !cms_roles && "cms_roles_required",
  background_color: ({ background_color }) => !background_color && "background_color_required",
};
