import { randomUUID } from "node:crypto";
import { type LoginTypeEnum, MigrationTypeE, type Role } from "../src/core/enums";
import type { UserSession } from "../src/core/records";
import { digestOf } from "../src/core/values/digest";
import { perSchool, type School } from "./per-school";
import { pastClasses } from "./past-classes";

/** The demo school's people: one for each role, all with the same password. */
const PASSWORD = digestOf("school-2026");

export const INSTITUTION_ID = 1001;
/** The school that the program knows as the one for religious studies. */
export const RELIGIOUS_SCHOOL_ID = 498;

/** The classes that most people of the school have in common. */
const SCIENCE = "Science-7-A-0326";
const MATHEMATICS = "Mathematics-7-A-0326";
const LIBRARY = "English-7-A-0326";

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
  /** Its digest. */
  password: string;
  phone_number?: string;
  /** With a code that was sent to it. */
  hasProvedPhone?: boolean;
  /** 3 when the person has told everything. */
  profile_completion_step: number;
  /** What learners who sign up by themselves have told. */
  grade: string;
  time_zone: string;
  profile_image: string;
  gender?: number;
  /** How the person signed up, where that was not with a password. */
  login_type?: (typeof LoginTypeEnum)[keyof typeof LoginTypeEnum];
  /** Where the person belongs now; whoever signs in through Google is moved there. */
  move?: Pick<UserSession, "migration_type" | "migration_json">;
  /** Somebody of another institution than the demo school. */
  institution_id?: number;
  /** People can sign in by it, too. */
  username: string;
  /** The codes of the classes in which the person learns and teaches. */
  learner_class_codes: string[];
  teacher_class_codes: string[];
};

function account(user_id: number, name: string, full_name: string, ...roles: Role[]): Account {
  const email = `${name}@school.test`;
  return {
    user_id,
    email,
    username: name,
    full_name,
    roles,
    active_role: roles[0],
    language: 0,
    password: PASSWORD,
    profile_completion_step: 3,
    grade: "7",
    time_zone: "Asia/Kabul",
    profile_image: "",
    learner_class_codes: roles.includes("learner") ? [SCIENCE, MATHEMATICS] : [],
    teacher_class_codes: roles.includes("teacher") ? [SCIENCE, MATHEMATICS] : [],
  };
}

/** The learner's classmates, who never sign in. */
export const classmates = [
  "Yusuf Hakimi",
  "Parwana Azad",
  "Idris Barakzai",
  "Maryam Sahak",
  "Hamid Safi",
  "Nargis Yousufi",
  "Bilal Ahmadi",
  "Freshta Naseri",
  "Jawad Mohmand",
  "Shabnam Faizi",
  "Tariq Zadran",
  "Hosna Sharifi",
  "Emal Shinwari",
  "Lina Ibrahimi",
  "Sohrab Jalali",
  "Wahida Hashimi",
  "Qais Tokhi",
  "Arezo Mansoori",
  "Rafi Niazi",
  "Zohra Qaderi",
  "Navid Osmani",
  "Palwasha Kakar",
  "Murtaza Haideri",
  "Sahar Alokozai",
  "Khalid Mangal",
].map((name, index) => ({
  ...account(101 + index, name.toLowerCase().replace(" ", "."), name, "learner"),
  learner_class_codes: [SCIENCE, MATHEMATICS, LIBRARY],
}));

/** Those who fill the largest class beside them: the same names, joined anew. */
export const readers = Array.from({ length: 174 }, (_, index) => {
  const [first, last] = [index, index + 1 + Math.floor(index / classmates.length)].map((place) =>
    classmates[place % classmates.length].full_name.split(" "),
  );
  return {
    ...account(201 + index, `reader${index}`, `${first[0]} ${last[1]}`, "learner"),
    learner_class_codes: [LIBRARY],
  };
});

export const accounts = perSchool((): Account[] => [
  {
    ...account(1, "learner", "Zarmina Rahimi", "learner"),
    phone_number: "93701234567",
    hasProvedPhone: true,
    learner_class_codes: [...pastClasses.map((past) => past.class_code), SCIENCE, MATHEMATICS],
  },
  account(2, "teacher", "Farid Noori", "teacher", "learner"),
  account(3, "campusadmin", "Laila Karimi", "campusadmin"),
  account(4, "schooladmin", "Omid Sadat", "schooladmin"),
  account(5, "admin", "Mina Azizi", "admin"),
  account(6, "principal", "Habib Wardak", "principal"),
  account(7, "networkhead", "Shirin Amiri", "networkhead"),
  account(8, "regionhead", "Daud Stanekzai", "regionhead"),
  { ...account(9, "unverified", "Nasim Popal", "learner"), isUnverified: true },
  {
    ...account(10, "reader", "Samira Haidari", "learner"),
    learner_class_codes: [LIBRARY],
  },
  {
    ...account(20, "librarian", "Karim Stanikzai", "teacher"),
    teacher_class_codes: [LIBRARY],
  },
  // The phone's app carries the partner brand, which lets in nobody else's learners.
  { ...account(11, "phone", "Roya Hotak", "learner"), institution_id: 500016 },
  {
    ...account(12, "moving", "Yusuf Ahmadi", "learner"),
    move: {
      migration_type: MigrationTypeE.LearnerSection,
      migration_json: { grade: "7", current_section: "A", new_section: "B" },
    },
  },
  {
    ...account(13, "moving-teacher", "Parwin Safi", "teacher"),
    move: {
      migration_type: MigrationTypeE.TeacherCampus,
      migration_json: { new_institution_id: 1002, teacher_class_codes: SCIENCE },
    },
  },
  {
    ...account(14, "evening", "Sediqa Naderi", "campusadmin"),
    institution_id: RELIGIOUS_SCHOOL_ID,
  },
  {
    ...account(15, "evening-learner", "Halima Sediqi", "learner"),
    institution_id: RELIGIOUS_SCHOOL_ID,
    learner_class_codes: ["Ambrel-Generic-A-0325", "Ambrel-Generic-A-0326"],
  },
  ...[...classmates, ...readers].map((mate) => ({ ...mate })),
]);

export const personOf = (school: School, id: unknown): Account =>
  accounts(school).find(({ user_id }) => user_id === Number(id))!;

export function addAccount(school: School, fields: Partial<Account>): Account {
  const people = accounts(school);
  const user_id = Math.max(...people.map((person) => person.user_id)) + 1;
  const { roles = ["learner"] } = fields;
  const person: Account = { ...account(user_id, "", "", ...roles), ...fields };
  person.email = person.email.toLowerCase();
  people.push(person);
  return person;
}

/** Somebody who has just signed up. */
export const addLearner = (school: School, fields: Partial<Account>) =>
  addAccount(school, {
    email: "",
    profile_completion_step: 1,
    grade: "",
    time_zone: "",
    ...fields,
  });

/** Whoever asks without a token. */
export const VISITOR = account(0, "visitor", "");

const HOUR = 3_600_000;
const MONTH = 30 * 24 * HOUR;

/** Tokens name their account, role and school, so that any start of the demo knows them. */
export function tokensFor({ user_id, active_role, institution_id = INSTITUTION_ID }: Account) {
  const now = Date.now();
  const token = (kind: string, lasts: number) =>
    [kind, user_id, active_role, now + lasts, institution_id, randomUUID()].join(".");
  return {
    auth_token: token("access", HOUR),
    refresh_token: token("refresh", MONTH),
    token_exp: new Date(now + HOUR).toISOString().slice(0, 19).replace("T", " "),
  };
}

export function accountOf(school: School, token: string): Account | undefined {
  const [, user_id, active_role, expires, institution_id] = token.split(".");
  const found = accounts(school).find((entry) => entry.user_id === Number(user_id));
  if (!found || Number(expires) < Date.now()) return;
  return { ...found, active_role: active_role as Role, institution_id: Number(institution_id) };
}

/** What a sign-in tells of a person. */
export function sessionOf(person: Account): UserSession {
  const { user_id, email, full_name, roles, active_role, profile_image, time_zone } = person;
  return {
    user_id,
    email,
    full_name,
    roles: roles.join(","),
    active_role,
    username: email,
    login_type: person.login_type,
    institution_id: person.institution_id ?? INSTITUTION_ID,
    institution_name: "Bagh-e-Bala School",
    profile_image,
    profile_completion_step: person.profile_completion_step,
    metadata: person.grade && JSON.stringify({ learner: { grade: person.grade } }),
    time_zone,
    attendance_mode: 2,
    migration_type: MigrationTypeE.None,
    school_family_id: 2,
    is_assignment_disabled: 0,
    ...tokensFor(person),
  };
}
