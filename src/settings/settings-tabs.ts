import { EnumRoles, LoginTypeEnum } from "../core/enums";
import type { TextKey } from "../core/language";
import type { UserSession } from "../core/records";
import type { TenantConfig } from "../core/tenant";

/** The tabs of the settings, and who has which. */

export const PROFILE = 0;
export const PASSWORD = 1;
export const CERTIFICATES = 3;

export const TAB_TITLES: Record<number, TextKey> = {
  [PROFILE]: "edit_profile",
  [PASSWORD]: "change_password",
  [CERTIFICATES]: "certificates",
};

export function settingsTabs(
  user: UserSession,
  tenant: Partial<TenantConfig>,
  isOffline: boolean,
): number[] {
  if (isOffline) return [PROFILE];
  const isLearner = user.active_role === EnumRoles.LEARNER;
  // Whoever signs in with Google has no password here.
  const usesGoogle =
    isLearner && tenant.is_b2c_enabled && user.login_type === LoginTypeEnum.WebGoogle;
  const hasCertificates = isLearner && tenant.is_certificate_enabled;
  return [PROFILE, ...(usesGoogle ? [] : [PASSWORD]), ...(hasCertificates ? [CERTIFICATES] : [])];
}
