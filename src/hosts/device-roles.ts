import { EnumRoles } from "../core/enums";

const NOT_SERVED = "invalid_username_password";

/** Whoever administers more than a campus works in a browser. */
export const deviceRefusals = {
  [EnumRoles.SCHOOL_ADMIN]: NOT_SERVED,
  [EnumRoles.ADMIN]: NOT_SERVED,
  [EnumRoles.NETWORK_HEAD]: NOT_SERVED,
  [EnumRoles.REGION_HEAD]: NOT_SERVED,
};
