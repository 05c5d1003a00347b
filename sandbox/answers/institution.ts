/*
 * Answers the request for a school's settings: its name, colours, logo, languages and switches.
 * The base settings are held per school, and the first part of the requested domain name may lay a
 * few different values over them.
 */
import type { TenantConfig } from "../../src/core/tenant";
import { provinces } from "../../src/tenants/provinces";
import type { Handlers } from "../operation";
import { perSchool } from "../per-school";
import { INSTITUTION_ID } from "../people";

/** A garden on a hill, with the school's name. */
const LOGO = `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" width="325" height="64" viewBox="0 0 325 64">
  <rect width="64" height="64" rx="14" fill="#1b7f79"/>
  <path d="M10 50q22-20 44 0z" fill="#d5efec"/>
  <path d="M32 42V24M32 32q-12 0-12-12 12 0 12 12zM32 26q0-12 12-12 0 12-12 12z"
    fill="#fff" stroke="#fff" stroke-width="3" stroke-linejoin="round"/>
  <text x="78" y="41" font-family="Figtree, Arial, sans-serif" font-size="25" font-weight="700"
    fill="#12635e">Bagh-e-Bala School</text></svg>`,
)}`;

/**
 * LOGO is percent-encoded because a raw # in its colours would start a fragment and cut the data
 * URL short. The regions are stored as JSON text, not as a list.
 */
export const institution = perSchool((): TenantConfig => ({
  id: INSTITUTION_ID,
  name: "Bagh-e-Bala School",
  background_color: "#1f4e5f",
  primary_color: "#1b7f79",
  secondary_color: "#d5efec",
  primary_text_color: "#ffffff",
  secondary_text_color: "#12635e",
  tagline_text_color: "#ffffff",
  profile_picture: LOGO,
  navbar_logo: LOGO,
  landing_page_text:
    "<en>Every lesson, wherever you are</en>" +
    "<pu>هر لوست، هر چېرې چې یاست</pu>" +
    "<da>هر درس، هر جا که هستید</da>",
  languages: "0,1,2",
  default_language: 0,
  is_certificate_enabled: 1,
  is_user_creation: 1,
  regions_metadata: JSON.stringify(
    provinces.filter(({ name }) => name === "Kabul" || name === "Urozgan"),
  ),
}));

/** What is different on some hosts, such as http://open.localhost:5173, by the name before the dot. */
const OPEN = { is_b2c_enabled: 1, is_account_verification_enabled: 1 } as const;
/**
 * Each entry names only what differs; ambrelvell, for one, also replaces the id.
 */
const ON_HOSTS: Record<string, Partial<TenantConfig>> = {
  open: OPEN,
  tollan: OPEN,
  ambrelvell: { ...OPEN, id: 498 },
  glx: { school_family_id: 105 },
  tours: { is_tour_guide: 1 },
};

export const handlers: Handlers = {
  // The later spread wins. A host that is not in the table spreads undefined, which adds nothing,
  // so it gets the base settings.
  tenant_config: ({ params, school }) => [
    { ...institution(school), ...ON_HOSTS[params.domain_name.split(".")[0]] },
  ],
};
