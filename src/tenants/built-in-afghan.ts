/*
 * Holds two ready-made institution records, each in a list of one, which apply-tenant puts in
 * force without asking the server. builtInTenants imports the module dynamically when isMerix or
 * isTollan is set; a static import in the program's start-up code would load the province table
 * for everybody. Fields with structured content hold text, so the provinces are turned into JSON
 * once, when the module loads. Being built in, the records are applied without their language:
 * applyOwnTenant passes withLanguage on only for institutions from the server, so default_language
 * 2 does not take effect there. Both records have the same id, which therefore cannot tell them
 * apart.
 */
import { EDITION_HOSTS } from "../core/settings";
import type { TenantConfig } from "../core/tenant";
import { provinces } from "./provinces";

/** Two more built-in institutions; they bring the provinces with them, so other editions go without. */

const TAGLINE = [
  "<en>Afghanistan's Digital Learning Solution</en>",
  "<pu>د افغانستان ډیجیټلی زده کړې</pu>",
  "<da>آموزش دیجیتالی افغانستان</da>",
];

/**
 * MerixConfig turns each name into an object and stores the list as JSON, so "email" becomes
 * {"field_name":"email","is_visible":"1"}, with the mark as text and not as a number. The order
 * here is the order in that JSON. TollanConfig has null in the same field, so a change to this
 * list reaches the Merix record alone.
 */
const SIGNUP_FIELDS = ["email", "password", "full_name", "gender", "province", "region", "grade"];

/** The client organisation's edition. */
export const MerixConfig: TenantConfig[] = [
  {
    id: "500016",
    school_family_id: 20,
    name: "Merix",
    address: "Afghanistan",
    city: "Abbottabad",
    contact_email_address: "support@varo.example",
    time_zone: "Asia/Karachi",
    created_on: "2023-07-31T06:11:49",
    is_deleted: 0,
    domain_name: EDITION_HOSTS.varo.join(","),

    primary_color: "#62d6e5",
    secondary_color: "#dffbff",
    primary_text_color: "#281868",
    secondary_text_color: "#281868",
    background_color: "#281868",
    tagline_text_color: "#281868",
    qm_logo_theme: "light",
    allow_white_box: 1,
    is_qm_label_disabled: 1,
    profile_picture: "images/varo/merix_logo.png",
    navbar_logo: "images/varo/merix_logo.png",
    landing_page_text: TAGLINE.join(""),

    languages: "1,2",
    default_language: 2,

    login_type: 0,
    login_types: null,
    is_b2c_enabled: 1,
    is_account_verification_enabled: 1,
    signup_fields_metadata: JSON.stringify(
      SIGNUP_FIELDS.map((field_name) => ({ field_name, is_visible: "1" })),
    ),
    regions_metadata: JSON.stringify(provinces),

    attendance_mode: 0,
    is_stream_disabled: 0,
    is_learner_stream_enabled: 0,
    is_name_disabled: 0,
    is_assignment_disabled: 0,
    is_certificate_enabled: 1,
    is_cms_full_access: 1,
    cms_roles: "cd,cr",
    is_offline_enabled: 0,
    offline_server_model: 0,
  },
];

/** The entrance-exam edition. */
export const TollanConfig: TenantConfig[] = [
  {
    id: "500016",
    school_family_id: 20,
    school_family_region_id: 0,
    branch_id: null,
    instance_id: null,
    name: "Tollan",
    address: "Afghanistan",
    city: "Abbottabad",
    contact_email_address: "support@tollan.example",
    time_zone: "Asia/Karachi",
    created_on: "2025-02-06T10:55:31",
    is_deleted: 0,
    domain_name: EDITION_HOSTS.tollan[0],

    primary_color: "#1f65b1",
    secondary_color: "#caf1fc",
    primary_text_color: "#ffffff",
    secondary_text_color: "#1f65b1",
    background_color: "#3d434f",
    tagline_text_color: "#ffffff",
    qm_logo_theme: "light",
    allow_white_box: 1,
    is_qm_label_disabled: 1,
    profile_picture: "images/tollan/tollan_logo.png",
    navbar_logo: "images/tollan/tollan_logo.png",
    landing_page_text: TAGLINE.join("\n"),

    languages: "1,2",
    default_language: 2,

    login_type: 0,
    login_types: "",
    is_b2c_enabled: 1,
    is_account_verification_enabled: 1,
    is_exam_mode: 0,
    is_institution_level_login: 0,
    signup_fields_metadata: null,
    regions_metadata: JSON.stringify(provinces),

    available_lessons: "",
    attendance_mode: 0,
    is_stream_disabled: 0,
    is_learner_stream_enabled: 0,
    is_stream_email_enabled: 0,
    is_name_disabled: 0,
    is_assignment_disabled: 1,
    is_cms_full_access: 1,
    cms_roles: "cd,cr",
    is_user_creation: 0,
    is_tour_guide: 0,
    is_offline_enabled: 0,
    offline_server_model: 0,
    lms_model_type: 0,
    last_sync_date: null,
    roles_alias: "{}",
    config_json: '{"Simulation": {"SimulationClassCode": "Mathematics-Generic-QA-0325-11"}}',
  },
];
