import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex, utf8ToBytes } from "@noble/hashes/utils.js";
import type { Role } from "../src/core/enums";
import type { UserSession } from "../src/core/records";
import { perSchool, type School } from "./operation";

/** The demo school's people: one for each role, all with the same password. */
const PASSWORD = "school-2026";
export const PASSWORD_DIGEST = bytesToHex(sha256(utf8ToBytes(PASSWORD)));

export const INSTITUTION_ID = 1001;

export type Account = {
  user_id: number;
  email: string;
  full_name: string;
  roles: Role[];
  active_role: Role;
  /** The number that `user_switch_language` last set. */
  language: number;
  /** Signs in only after its e-mail address has been verified. */
  isUnverified?: boolean;
  /** Somebody of another institution than the demo school. */
  institution_id?: number;
};

function account(user_id: number, name: string, full_name: string, ...roles: Role[]): Account {
  const email = `${name}@school.test`;
  return { user_id, email, full_name, roles, active_role: roles[0], language: 0 };
}

export const accounts = perSchool((): Account[] => [
  account(1, "learner", "Zarmina Rahimi", "learner"),
  account(2, "teacher", "Farid Noori", "teacher", "learner"),
  account(3, "campusadmin", "Laila Karimi", "campusadmin"),
  account(4, "schooladmin", "Omid Sadat", "schooladmin"),
  account(5, "admin", "Mina Azizi", "admin"),
  account(6, "principal", "Habib Wardak", "principal"),
  account(7, "networkhead", "Shirin Amiri", "networkhead"),
  account(8, "regionhead", "Daud Stanekzai", "regionhead"),
  { ...account(9, "unverified", "Nasim Popal", "learner"), isUnverified: true },
  account(10, "reader", "Samira Haidari", "learner"),
  // The phone's app carries the partner brand, which lets in nobody else's learners.
  { ...account(11, "phone", "Roya Hotak", "learner"), institution_id: 500016 },
]);

/** Whoever asks without a token. */
export const VISITOR = account(0, "visitor", "");

const HOUR = 3_600_000;

/** Tokens name their account and role, so that any start of a school knows them. */
export function tokensFor({ user_id, active_role }: Account) {
  const expires = Date.now() + HOUR;
  const token = (kind: string) => [kind, user_id, active_role, expires].join(".");
  return {
    auth_token: token("access"),
    refresh_token: token("refresh"),
    token_exp: new Date(expires).toISOString().slice(0, 19).replace("T", " "),
  };
}

export function accountOf(school: School, token: string): Account | undefined {
  const [, user_id, active_role, expires] = token.split(".");
  const found = accounts(school).find((entry) => entry.user_id === Number(user_id));
  if (!found || Number(expires) < Date.now()) return;
  return { ...found, active_role: active_role as Role };
}

/** What a sign-in tells of a person. */
export function sessionOf(person: Account): UserSession {
  const { user_id, email, full_name, roles, active_role } = person;
  return {
    user_id,
    email,
    full_name,
    roles: roles.join(","),
    active_role,
    username: email,
    institution_id: person.institution_id ?? INSTITUTION_ID,
    institution_name: "Bagh-e-Bala School",
    profile_completion_step: 3,
    metadata: JSON.stringify({ learner: { grade: "7" } }),
    time_zone: "Asia/Kabul",
    attendance_mode: 2,
    migration_type: "-1",
    school_family_id: 2,
    is_assignment_disabled: 0,
    ...tokensFor(person),
  };
}
