import { EDITION_HOSTS, HALVEX_URLS, LMS_LIVE_URL } from "../core/settings";
import type { TenantConfig } from "../core/tenant";

/** The institutions that need no look-up, each as the list that `ConfigureTenant` takes. */

/** The maker's own service, on the main production host. */
export const Config: TenantConfig[] = [
  {
    id: 353,
    school_family_id: 16,
    name: "QM Test Campus",
    address: " test address",
    city: "Lahore",
    contact_email_address: "support@quillmoor.example",
    time_zone: "Asia/Karachi",
    created_on: "2023-07-07T17:40:47",
    is_deleted: 0,
    domain_name: LMS_LIVE_URL,

    primary_color: "#05B027",
    secondary_color: "#CAFCCA",
    primary_text_color: "#ffffff",
    secondary_text_color: "#05B027",
    background_color: "#3d434f",
    tagline_text_color: "#ffffff",
    qm_logo_theme: "light",
    allow_white_box: 0,
    profile_picture: "",
    navbar_logo: "images/icons/tavren.png",
    landing_page_text: "Digital learning made easy",

    languages: "0",
    default_language: 0,

    login_type: 0,
    login_types: null,
    is_b2c_enabled: 0,
    signup_fields_metadata: null,
    regions_metadata: null,

    attendance_mode: 0,
    is_stream_disabled: 0,
    is_name_disabled: 0,
    is_assignment_disabled: 0,
    is_cms_full_access: 0,
    cms_roles: "cd,cr",
    is_user_creation: 1,
    is_offline_enabled: 0,
    roles_alias: "{}",
  },
];

/** The publisher's edition. */
export const ZEP_Config: TenantConfig[] = [
  {
    id: "500016",
    school_family_id: 4,
    school_family_region_id: 0,
    name: "ZEP Demo School",
    address: "Street 7",
    city: "Islamabad",
    contact_email_address: "support@velmont.example",
    time_zone: "Asia/Karachi",
    created_on: "2023-06-21T21:48:13",
    is_deleted: 0,
    domain_name: ["zep.quillmoor.example", ...EDITION_HOSTS.velmont.slice(0, 2)].join(","),

    primary_color: "#511e6e",
    secondary_color: "#f1defc",
    primary_text_color: "#ffffff",
    secondary_text_color: "#511e6e",
    background_color: "#e6e6e6",
    tagline_text_color: "#ffffff",
    qm_logo_theme: "dark",
    allow_white_box: 1,
    is_qm_label_disabled: 1,
    profile_picture: "images/velmont/velmont-updated-logo.png",
    navbar_logo: "images/velmont/velmont_navbar.png",
    landing_page_text:
      '<h2 style="font-size: 35px; margin-bottom: 0; margin-top: 25px">' +
      "<b>Velmont's Premiere</b> Digital Learning Platform</h2>" +
      '<p style="font-size: 15px; margin-bottom: 0; margin-top: 30px">' +
      "Supplementary content for English, Mathematics and Science: e-books beside video lessons, " +
      "games and assessments.</p></div>",

    languages: "0",
    default_language: 0,

    login_type: 0,
    login_types: null,
    is_b2c_enabled: 1,
    is_exam_mode: 0,
    signup_fields_metadata: null,
    regions_metadata: null,

    attendance_mode: 2,
    is_stream_disabled: 0,
    is_learner_stream_enabled: 1,
    is_name_disabled: 0,
    is_assignment_disabled: 0,
    is_cms_full_access: 1,
    cms_roles: "cd,cr",
    is_offline_enabled: 0,
    offline_server_model: 0,
    lms_model_type: 0,
  },
];

/** The partner brand. */
export const HalvexAppConfig: TenantConfig[] = [
  {
    id: "500016",
    school_family_id: 2,
    school_family_region_id: 0,
    branch_id: null,
    instance_id: null,
    name: "Trevalo Maths",
    address: "London",
    city: "Manchester",
    contact_email_address: "support@halvex.example",
    time_zone: "Asia/Karachi",
    created_on: "2024-07-31T17:58:14",
    is_deleted: 0,
    domain_name: [HALVEX_URLS.DIGITAL_1, HALVEX_URLS.DIGITAL_2, HALVEX_URLS.DIGITAL_3].join(","),

    primary_color: "#00c1ff",
    secondary_color: "#99e6ff",
    primary_text_color: "#151c72",
    secondary_text_color: "#151c72",
    background_color: "#151c72",
    tagline_text_color: "#ffffff",
    qm_logo_theme: "light",
    allow_white_box: 1,
    is_qm_label_disabled: 1,
    profile_picture: "images/halvex/halvex_logo.png",
    navbar_logo: "images/halvex/halvex_logo.png",
    landing_page_text: "",

    languages: "0",
    default_language: 0,

    login_type: 0,
    login_types: "",
    is_b2c_enabled: 1,
    is_exam_mode: 0,
    is_institution_level_login: 0,
    signup_fields_metadata: null,
    regions_metadata: null,

    available_lessons: "53547,53548,53549,53550,53551",
    attendance_mode: 0,
    is_stream_disabled: 1,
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
  },
];
