/*
 * Answers for the campuses themselves: their records, school families, content institutions and
 * administrators. One list per school holds the campuses, and both the super administrator's
 * handlers and the shorter campus ones change it in place. The super administrator's forms go
 * through isTaken and then keep, which also turns the names of new families and regions into
 * numbers. New campuses from either side draw their number from nextId.
 */
import type { CampusRecord } from "../../src/core/records";
import type { TenantConfig } from "../../src/core/tenant";
import type { ContentInstitution } from "../../src/admin/campuses/content-institution";
import type { SentCampus } from "../../src/admin/campuses/campus-record";
import { type Role, RolesFilter } from "../../src/core/enums";
import { regions } from "../network";
import { type Handlers, has, pageOf, refuse } from "../operation";
import { perSchool, type School } from "../per-school";
import {
  type Account,
  accounts,
  addAccount,
  INSTITUTION_ID,
  sessionOf,
  tokensFor,
} from "../people";
import { institution } from "./institution";

/**
 * Each place becomes a campus numbered from 1002 by its position. The length of this list also
 * sets where new numbers begin, so the two stay in step when a place is added.
 */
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
    school_family_id: 1 + (index % 2),
    available_lessons: "71,73",
    cms_roles: "cd,cr",
    is_cms_full_access: 1 as const,
    created_on: `2026-0${1 + (index % 9)}-12 08:00:00`,
    domain_name: `${city.toLowerCase()}.school.test`,
  })),
]);

/** No number is given twice, also when its campus is gone. */
const last = perSchool(() => ({ id: 1001 + PLACES.length }));
/**
 * Counts up before giving the number out: with the thirteen places ending at 1014, the first new
 * campus is 1015. A stored counter is needed because the highest number in the list could fall
 * after a deletion.
 */
const nextId = (school: School) => ++last(school).id;

/** The own school is always among them. */
const campusesOf = (school: School, account: Account) => {
  // Both numbers come from the session, so the answer follows the campus the account is working
  // in. The own campus is matched by its id and stays listed even if its family differs.
  const { institution_id, school_family_id } = sessionOf(account);
  return campuses(school).filter(
    (campus) => campus.id === institution_id || campus.school_family_id === school_family_id,
  );
};

/**
 * Cuts a campus down to what the administrator's list shows; a missing name becomes blank text.
 */
const recordOf = (campus: TenantConfig): CampusRecord => ({
  id: campus.id,
  name: campus.name ?? "",
  profile_picture: campus.profile_picture,
  address: campus.address,
  contact_number: campus.contact_number,
  is_cms_full_access: campus.is_cms_full_access,
});

const CAMPUSES_ON_A_PAGE = 10;

const COURSES = [
  { cms_course_id: 71, title: "Science, Grade 7", grade: "7", subject: "Science" },
  { cms_course_id: 72, title: "Mathematics, Grade 7", grade: "7", subject: "Mathematics" },
  { cms_course_id: 73, title: "Library", grade: "7", subject: "English" },
];

type Named = { id: number; name: string };

/**
 * The regions of the second family are copied into a new array, so a region founded here is not
 * added to the list that the network module shares.
 */
const families = perSchool((): (Named & { regions: Named[] })[] => [
  {
    id: 1,
    name: "City Schools",
    regions: [
      { id: 11, name: "East" },
      { id: 12, name: "West" },
    ],
  },
  { id: 2, name: "Girls' Education Trust", regions: [...regions] },
]);

/** The one that is called so, which is founded if need be. */
function named<Entry extends Named>(known: Entry[], name: string, found: (id: number) => Entry) {
  // Names must match exactly. A new entry is numbered by the clock in milliseconds, far above the
  // small numbers given here, and is put on the list so that the same name finds it next time.
  const entry = known.find((one) => one.name === name) ?? found(Date.now());
  if (!known.includes(entry)) known.push(entry);
  return entry.id;
}

/** Keeps what a form sent; a family or region that only has a name gets its number. */
function keep(school: School, campus: TenantConfig, sent: SentCampus) {
  // The sent fields go in first, because the numbers worked out below must replace whatever family
  // or region number came with them.
  Object.assign(campus, sent);
  const { school_family_name, school_family_region_name: region } = sent;
  if (school_family_name) {
    campus.school_family_id = named(families(school), school_family_name, (id) => ({
      id,
      name: school_family_name,
      regions: [],
    }));
  }
  // The family is looked up only after its number is settled, so a region sent along with a new
  // family lands in that family. The number may be text from the form, hence the conversion.
  const family = families(school).find(({ id }) => id === Number(campus.school_family_id));
  // A region name counts only when no region number was sent. Without a known family there is no
  // list to put it in, and it gets no number.
  if (family && region && !sent.school_family_region_id) {
    campus.school_family_region_id = named(family.regions, region, (id) => ({ id, name: region }));
  }
  return { institution_id: campus.id };
}

/** Two campuses of one name are refused. */
const isTaken = (school: School, { name }: SentCampus, id?: TenantConfig["id"]) =>
  campuses(school).some((campus) => campus.name === name && campus.id !== id);
const TAKEN = refuse(-1, "There is a campus of this name already.");

/** What the content service knows, by the campus's number; it has not heard of all. */
const contentInstitutions = perSchool(() => new Map<number, ContentInstitution>());

export const handlers: Handlers = {
  get_super_admin_institutions({ params: { name, order, page }, school }) {
    const found = campuses(school).filter((campus) => has(campus.name, name));
    const direction = order === "asc" ? 1 : -1;
    // The filter has already made a new array, so sorting it leaves the stored order alone. Any
    // order other than "asc" puts the highest number first.
    found.sort((one, other) => direction * (Number(one.id) - Number(other.id)));
    return pageOf(found, page, CAMPUSES_ON_A_PAGE);
  },

  add_super_admin_institution({ params, school }) {
    if (isTaken(school, params)) return TAKEN;
    // The number is drawn after the name check, so a refused campus uses none up.
    const id = nextId(school);
    const campus = { ...institution(school), id, created_on: "2026-12-01 08:00:00" };
    // The list holds the same object that keep fills in next, so the sent details show up there
    // too.
    campuses(school).push(campus);
    return keep(school, campus, params) as { institution_id: number };
  },

  update_super_admin_institution({ params, school }) {
    const id = Number(params.institution_id);
    const campus = campuses(school).find((one) => one.id === id);
    if (!campus) return refuse(-1, "There is no such campus.");
    // Passing the own id lets a campus be saved again under the name it already has.
    return isTaken(school, params, id) ? TAKEN : keep(school, campus, params);
  },

  get_school_family: ({ school }) => ({ result: families(school) }),
  // An unknown family gives an empty list, not a refusal.
  get_school_family_regions: ({ params, school }) => ({
    result:
      families(school).find(({ id }) => id === Number(params.school_family_id))?.regions ?? [],
  }),
  get_institutes_courses: () => COURSES,

  get_cms_institution({ params, school }) {
    const known = contentInstitutions(school).get(Number(params.institution_id));
    // The flag goes out under both spellings, so a reader of either finds it. A campus without an
    // entry is refused.
    return known ? { ...known, is_qm_respository: known.is_qm_repository } : refuse(-1);
  },
  // Setting a key creates or replaces the entry, so adding and updating work alike. The void keeps
  // the map that set returns out of the answer.
  add_cms_institution: ({ params, school }) =>
    void contentInstitutions(school).set(Number(params.institution_id), params),
  update_cms_institution: ({ params, school }) =>
    void contentInstitutions(school).set(Number(params.institution_id), params),

  // Lists the accounts with the campusadmin role at the asked campus. The username sent back is
  // the full name, not the one used to sign in.
  get_super_admin_institution_users: ({ params, school }) => ({
    result: accounts(school)
      .filter(
        ({ roles, institution_id = INSTITUTION_ID }) =>
          roles.includes("campusadmin") && institution_id === Number(params.institution_id),
      )
      .map(({ user_id, full_name, email }) => ({ id: user_id, username: full_name, email })),
  }),
  // The address is checked before the account is made. The person starts out acting as
  // campusadmin, whatever the order of the sent roles.
  add_super_admin_institution_users({ params, school }) {
    const { email, full_name, password, roles } = params;
    if (accounts(school).some((person) => person.email === email)) {
      return refuse(-1, "Somebody uses this email address already.");
    }
    addAccount(school, {
      email,
      full_name,
      password,
      roles: RolesFilter(roles.split(",")) as Role[],
      active_role: "campusadmin",
      institution_id: Number(params.institution_id),
    });
  },
  delete_super_admin_user({ params, school }) {
    const people = accounts(school);
    const place = people.findIndex(({ user_id }) => user_id === Number(params.user_id));
    if (place === -1) return refuse(-1, "There is no such user.");
    people.splice(place, 1);
  },

  /** Those of the school family that the administrator works for. */
  campuses: ({ account, school }) => campusesOf(school, account).map(recordOf),
  campus_add({ params, account, school }) {
    const id = nextId(school);
    const { school_family_id } = sessionOf(account);
    // The order of the spread is a rule: the number and the family come last, so values sent under
    // those names cannot replace them. The new campus thus joins the family of the administrator
    // who adds it.
    campuses(school).push({ ...institution(school), ...params, id, school_family_id });
  },
  // The institution_id is split off because it only picks the campus; the rest is written onto the
  // record as sent.
  campus_update({ params: { institution_id, ...details }, school }) {
    const campus = campuses(school).find(({ id }) => id === Number(institution_id));
    if (!campus) return refuse(-1);
    Object.assign(campus, details);
  },
  // Removes the campus from the shared list, so it also disappears for the super administrator.
  // Its number is not given out again.
  campus_delete({ params, school }) {
    const all = campuses(school);
    const place = all.findIndex(({ id }) => id === Number(params.institution_id));
    if (place === -1) return refuse(-1);
    all.splice(place, 1);
  },

  // Issues tokens for a copy of the account with the other campus and role filled in; the stored
  // account keeps its own.
  jwt_campus_admin: ({ params, account }) =>
    tokensFor({
      ...account,
      active_role: "campusadmin",
      institution_id: Number(params.institution_id),
    }),
};
