import type { TenantConfig } from "../../src/core/tenant";
import { type Handlers, pageOf, perSchool } from "../operation";
import { tokensFor } from "../people";
import { institution } from "./institution";

const PLACES =
  "Kabul Herat Kandahar Mazar Jalalabad Kunduz Ghazni Bamyan Khost Farah Taloqan Gardez Zaranj".split(
    " ",
  );

/** The school that people sign in to is one of them. */
const campuses = perSchool((school): TenantConfig[] => [
  institution(school),
  ...PLACES.map((city, index) => ({
    ...institution(school),
    id: 1002 + index,
    name: `${city} Girls & Boys School`,
    contact_email_address: `office@${city.toLowerCase()}.school.test`,
    address: `${index + 3} School Road`,
    contact_number: "03001234567",
    city,
    created_on: `2026-0${1 + (index % 9)}-12 08:00:00`,
    domain_name: `${city.toLowerCase()}.school.test`,
  })),
]);

const CAMPUSES_ON_A_PAGE = 10;

export const handlers: Handlers = {
  get_super_admin_institutions({ params: { name, order, page }, school }) {
    const found = campuses(school).filter((campus) =>
      campus.name?.toLowerCase().includes(name.trim().toLowerCase()),
    );
    const direction = order === "asc" ? 1 : -1;
    found.sort((one, other) => direction * (Number(one.id) - Number(other.id)));
    return pageOf(found, page, CAMPUSES_ON_A_PAGE);
  },

  jwt_campus_admin: ({ account }) => tokensFor({ ...account, active_role: "campusadmin" }),
};
