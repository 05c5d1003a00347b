/*
 * Answers the requests by which administrators list, add, change, delete, export and import users.
 * What is sent passes through fieldsOf into the shared account list, while detailsOf shapes the
 * extra facts that are kept apart in details; record joins the two again for reading. Both
 * add_user and import_user go through add, which refuses a name in use before it creates anything.
 * Handlers change the school's own list and accounts in place, so a later request sees what an
 * earlier one did.
 */
import { CMS_ROLE_OPTIONS, USER_ROLE_OPTIONS } from "../../src/choices/administration";
import { type Role, RolesFilter } from "../../src/core/enums";
import type { ManagedUser } from "../../src/core/records";
import { digestOf } from "../../src/core/values/digest";
import { codesOf, summarizeClassCodes } from "../../src/admin/class-codes";
import { type Handlers, has, pageOf, refuse } from "../operation";
import { perPerson, type School } from "../per-school";
import { type Account, accounts, addAccount, INSTITUTION_ID } from "../people";
import { rowsOf, workbook } from "../workbook";
import { isWithoutClasses } from "./classes";

/** What administrators do with the users of a campus. */

const USERS_ON_A_PAGE = 10;

/** What only administrators know of people. */
const details = perPerson((): Partial<ManagedUser> => ({}));

/**
 * An account without an institution_id counts as belonging to INSTITUTION_ID. The sent number may
 * be text, so it is converted before the strict comparison.
 */
const usersAt = (school: School, institution_id: unknown) =>
  accounts(school).filter(
    (person) => (person.institution_id ?? INSTITUTION_ID) === Number(institution_id),
  );

const find = (school: School, id: unknown) =>
  accounts(school).find(({ user_id }) => user_id === Number(id));

/**
 * The order of the spread matters. What details holds replaces the roles and login_type above it,
 * so after an add or update the roles read as they were sent. The fields below it come from the
 * account and win over details. Class codes leave as comma-joined text, the form that get_user and
 * the export read.
 */
function record(school: School, person: Account): ManagedUser {
  const { user_id, email, full_name, username, roles } = person;
  return {
    roles: roles.join(),
    login_type: 0,
    ...details(school, person),
    id: user_id,
    email,
    full_name,
    username,
    learner_class_codes: person.learner_class_codes.join(),
    teacher_class_codes: person.teacher_class_codes.join(),
    current_language: person.language,
  };
}

type Sent = {
  email: string;
  username: string;
  full_name: string;
  password: string;
  roles: string;
  learner_class_codes: string;
  teacher_class_codes: string;
};

/**
 * Address and username are put in lower case here because isTaken compares lower-case names with
 * the stored ones as they are. The comma-joined lists become arrays, and RolesFilter goes over the
 * roles before they are kept.
 */
const fieldsOf = (sent: Sent) => ({
  email: sent.email.toLowerCase(),
  username: sent.username.toLowerCase(),
  full_name: sent.full_name,
  roles: RolesFilter(codesOf(sent.roles)) as Role[],
  learner_class_codes: codesOf(sent.learner_class_codes),
  teacher_class_codes: codesOf(sent.teacher_class_codes),
});

/** People sign in by their address or their name, so nobody else may have it. */
function isTaken(school: School, { email, username }: Sent, id?: number) {
  // Blank names are dropped first, or two people without an address would count as sharing one. An
  // address is also held against usernames and the other way round, since either can be used to
  // sign in. On an update the id leaves out the person being changed, who may keep their own
  // names.
  const names = [email, username].filter(Boolean).map((name) => name.toLowerCase());
  return accounts(school).some(
    (person) =>
      person.user_id !== id &&
      names.some((name) => name === person.email || name === person.username),
  );
}
const TAKEN = refuse(-4, "Somebody uses this email address or username already.");

/**
 * Gives back either the new account or the TAKEN refusal, so a caller has to tell the two apart.
 */
function add(school: School, institution_id: number, sent: Sent) {
  if (isTaken(school, sent)) return TAKEN;
  const person = addAccount(school, {
    ...fieldsOf(sent),
    active_role: RolesFilter(codesOf(sent.roles))?.[0] as Role,
    password: sent.password,
    institution_id,
  });
  // The fallback name needs the number that addAccount gives out, so it can only be set
  // afterwards: account 105 sent without a username becomes user.105.
  person.username ||= `user.${person.user_id}`;
  return person;
}

/**
 * Role names that an imported row may use; one outside this list turns the row down.
 */
const ROLES = [...USER_ROLE_OPTIONS, ...CMS_ROLE_OPTIONS].map(({ value }) => value);

/**
 * The export writes these columns and the import asks for the same ones plus a password, so a
 * change here alters both file layouts.
 */
const COLUMNS = [
  "full_name",
  "username",
  "email",
  "roles",
  "learner_class_codes",
  "teacher_class_codes",
] as const;

export const handlers: Handlers = {
  // The campus and the class filter work on accounts, the remaining filters on finished records,
  // because grades and subjects have to be worked out from the joined class codes.
  get_user({ params, school }) {
    const found = usersAt(school, params.institution_id)
      .filter((person) => !params.is_unenrolled_students || isWithoutClasses(person))
      .map((person) => record(school, person))
      .filter((user) => {
        // The grade must equal a whole entry of the list: for "7,10" a search for 10 matches and a
        // search for 1 does not. A blank grade or subject filters nothing.
        const taught = summarizeClassCodes(user.learner_class_codes, user.teacher_class_codes);
        return (
          has(user.email, params.email) &&
          has(user.username, params.username) &&
          has(user.full_name, params.full_name) &&
          (!params.grade || taught.grade.split(",").includes(params.grade)) &&
          (!params.subject || taught.subject.split(",").includes(params.subject))
        );
      });
    return pageOf(found, params.page, USERS_ON_A_PAGE);
  },

  add_user({ params, school }) {
    const added = add(school, Number(params.institution_id), params);
    // Only an account has a user_id, so anything else is the refusal and goes back before details
    // are written.
    if (!("user_id" in added)) return added;
    Object.assign(details(school, added), detailsOf(params));
  },

  // Both refusals come before the first assignment, so a refused update leaves the account as it
  // was.
  update_user({ params, school }) {
    const person = find(school, params.user_id);
    if (!person) return refuse(-4, "There is no such user.");
    if (isTaken(school, params, person.user_id)) return TAKEN;
    Object.assign(person, fieldsOf(params));
    // A blank password means that the old one stays.
    if (params.password) person.password = params.password;
    // Someone who loses the role they were acting in moves to the first of the new ones: acting as
    // teacher with roles now learner and parent, they become a learner.
    if (!person.roles.includes(person.active_role)) [person.active_role] = person.roles;
    Object.assign(details(school, person), detailsOf(params));
  },

  delete_user({ params, school }) {
    const people = accounts(school);
    const place = people.findIndex(({ user_id }) => user_id === Number(params.user_id));
    if (place === -1) return refuse(-4, "There is no such user.");
    people.splice(place, 1);
  },

  // Takes everyone of the campus without paging. Header and cells both follow COLUMNS, which keeps
  // them aligned.
  export_user: ({ params, school }) =>
    workbook([
      [...COLUMNS],
      ...usersAt(school, params.institution_id).map((person) => {
        const user = record(school, person);
        return COLUMNS.map((name) => user[name]);
      }),
    ]),

  // Works in two passes: the callback looks at each row first, and accounts are added only once
  // rowsOf has given back an array. Any other result is returned as the answer, and nobody is
  // added.
  async import_user({ params, school }) {
    // Names met so far in the file. Accounts are not created until the check is over, so isTaken
    // alone would miss two rows that share a name.
    const names = new Set<string>();
    const rows = await rowsOf(params.file, [...COLUMNS, "password"], (row) => {
      if (!row.full_name) return "no full_name";
      if (!row.password) return "no password";
      const roles = codesOf(row.roles);
      const unknown = roles.find((role) => !ROLES.includes(role));
      if (unknown || roles.length === 0)
        return unknown ? `no role is called ${unknown}` : "no roles";
      // Lower case makes "Ali" in one row and "ali" in a later one clash. The row's names are
      // looked up before they are added to the set, or each row would clash with itself.
      const own = [row.username, row.email].filter(Boolean).map((name) => name.toLowerCase());
      const isSecond = own.some((name) => names.has(name));
      for (const name of own) names.add(name);
      return (isSecond || isTaken(school, row)) && `somebody is called ${own.join(" or ")} already`;
    });
    if (!Array.isArray(rows)) return rows;
    for (const row of rows) {
      // The password from the file is digested before it is stored, while add_user stores the one
      // it receives unchanged.
      add(school, Number(params.institution_id), { ...row, password: digestOf(row.password) });
    }
  },

  // Swaps the code where it stands, so the other classes and their order stay. A learner who
  // already has the target class is refused, as the swap would list it twice.
  migrate_learner({ params, school }) {
    const person = find(school, params.user_id);
    if (!person || person.learner_class_codes.includes(params.to_class_code)) return refuse(-1);
    person.learner_class_codes = person.learner_class_codes.map((code) =>
      code === params.from_class_code ? params.to_class_code : code,
    );
  },
};

/**
 * Renames the form's cms_grades and cms_subjects to the names a ManagedUser has. A field that was
 * not sent is still present as undefined, and Object.assign copies that too, so leaving it out
 * clears the value kept before.
 */
function detailsOf(sent: {
  roles: string;
  metadata: string;
  cms_grades: string;
  cms_subjects: string;
  class_teacher_grade: string;
  class_teacher_section: string;
  gender?: number;
  time_zone?: string;
  time_slot?: string;
  date_of_birth?: string;
}): Partial<ManagedUser> {
  const { roles, metadata, gender, time_zone, time_slot, date_of_birth } = sent;
  return {
    ...{ roles, metadata, gender, time_zone, time_slot, date_of_birth },
    cms_grades_access: sent.cms_grades,
    cms_subjects_access: sent.cms_subjects,
    class_teacher_grade: sent.class_teacher_grade,
    class_teacher_section: sent.class_teacher_section,
  };
}
