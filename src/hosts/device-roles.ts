import { EnumRoles } from "../core/enums";
import type { TextKey } from "../core/language";

const NOT_SERVED: TextKey = "invalid_username_password";

/** Whoever administers more than a campus works in a browser. */
export const deviceRefusals = {
  [EnumRoles.SCHOOL_ADMIN]: NOT_SERVED,
  [EnumRoles.ADMIN]: NOT_SERVED,
  [EnumRoles.NETWORK_HEAD]: NOT_SERVED,
  [EnumRoles.REGION_HEAD]: NOT_SERVED,
};
