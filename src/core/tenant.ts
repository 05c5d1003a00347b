import { writable } from "svelte/store";
import { local, persist } from "./persist";

/** 0 or 1; a missing switch counts as 0. */
export type Switch = 0 | 1;

/**
 * An institution: who it is, how it looks, and which features it has. A field that a record lacks
 * is missing: readers decide what that means.
 */
export type TenantConfig = {
  id: string | number;
  name?: string;
  address?: string;
  city?: string;
  /** May hold markup. */
  contact_number?: string;
  contact_email_address?: string;
  time_zone?: string;
  created_on?: string;
  is_deleted?: Switch;
  /** The hosts that serve this institution, joined by commas. */
  domain_name?: string;
  school_family_id?: string | number;
  school_family_name?: string;
  school_family_region_id?: number;
  school_family_region_name?: string;
  branch_id?: string | null;
  instance_id?: string | null;

  background_color: string;
  primary_color: string;
  secondary_color: string;
  primary_text_color: string;
  secondary_text_color: string;
  tagline_text_color?: string;
  profile_picture?: string;
  navbar_logo?: string;
  /** "dark" darkens the maker's mark, for a light sign-in page. */
  qm_logo_theme?: "light" | "dark";
  /** Missing counts as 1. */
  allow_white_box?: Switch;
  is_qm_label_disabled?: Switch;
  /** Markup, for all languages or with a part for each between <en>, <pu> and <da>. */
  landing_page_text?: string;

  /** Numbers of the interface languages, joined by commas; empty means English alone. */
  languages?: string;
  default_language?: number;

  /** People may sign up by themselves. */
  is_b2c_enabled?: Switch;
  is_account_verification_enabled?: Switch;
  is_exam_mode?: Switch;
  login_type?: number;
  login_types?: string | null;
  is_institution_level_login?: Switch;
  /** JSON text: a list of {field_name, is_visible}. */
  signup_fields_metadata?: string | null;
  /** JSON text of the provinces with their districts. */
  regions_metadata?: string | null;

  /** Course ids of the content service, joined by commas. */
  available_lessons?: string;
  cms_roles?: string;
  is_cms_full_access?: Switch;
  /** 0 none, 1 the class teacher marks it, 2 every teacher does. */
  attendance_mode?: 0 | 1 | 2;
  is_stream_disabled?: Switch;
  is_learner_stream_enabled?: Switch;
  is_stream_email_enabled?: Switch;
  is_name_disabled?: Switch;
  is_assignment_disabled?: Switch;
  is_certificate_enabled?: Switch;
  is_tour_guide?: Switch;
  is_user_creation?: Switch;
  is_offline_enabled?: Switch;
  /** 0 none, 1 teachers, 2 students and teachers use the classroom server. */
  offline_server_model?: 0 | 1 | 2;
  /** 0 offline, 1 online, 2 both. */
  lms_model_type?: 0 | 1 | 2;
  last_sync_date?: string | null;
  /** JSON text: the institution's own name for a role, or {}. */
  roles_alias?: string;
  /** JSON text of further settings. */
  config_json?: string;
};

/** `config[0]` is the institution in force; `ConfigureTenant` alone writes it. */
export const configStore = persist(
  writable<{ config: TenantConfig[] }>({ config: [] }),
  local,
  "config",
);
