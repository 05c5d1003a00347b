import {
  CMS_ROLE_OPTIONS,
  GRADE_OPTIONS,
  SUBJECT_OPTIONS,
  type TextOption,
} from "../../choices/administration";
import type { Id, ManagedUser } from "../../core/records";
import { digestOf } from "../../core/values/digest";
import { validateEmailFormat } from "../../core/values/validation";
import type { FormRules } from "../../ui/form-rules";
import { codesOf } from "../class-codes";
import { normalizeCmsRoles } from "../content-roles";

/** Where a learner learns now; `session` is the year in which the classes begin. */
export type LearnerPlace = { grade: string; section: string; session: number | "" };

/** A user as the form holds them. Lists are joined by commas. */
export type UserForm = {
  email: string;
  password: string;
  username: string;
  full_name: string;
  roles: string;
  cms_grades: string;
  cms_subjects: string;
  learner_class_codes: string;
  teacher_class_codes: string;
  institution_id: string;
  class_teacher_grade: string;
  class_teacher_section: string;
  /** As it was stored, with all that only others need. */
  metadata: {
    learner: { grade?: Id | null; section?: string | null; session?: Id | null };
    teacher: { session?: Id | null };
  };
  /** A value of `EnumGendersData`, and the number of a language; -1 for none. */
  gender: number;
  language: number;
  time_zone: string;
  time_slot: string;
  /** YYYY-MM-DD. */
  date_of_birth: string;
};

type OfReligiousSchool = "gender" | "language" | "time_zone" | "time_slot" | "date_of_birth";
/** `password` is the digest of what was typed, `metadata` is JSON text. */
type SentUser = Omit<UserForm, "metadata" | OfReligiousSchool> & { metadata: string };

declare module "../../core/server/api" {
  interface Operations {
    add_user: { sends: SentUser & Pick<UserForm, OfReligiousSchool>; gives: unknown };
    update_user: {
      sends: SentUser & { user_id: string } & Partial<Pick<UserForm, OfReligiousSchool>>;
      gives: unknown;
    };
  }
}

export const NO_PLACE: LearnerPlace = { grade: "", section: "", session: "" };

export const newUser = (institution_id: Id): UserForm => ({
  email: "",
  password: "",
  username: "",
  full_name: "",
  roles: "",
  cms_grades: "",
  cms_subjects: "",
  learner_class_codes: "",
  teacher_class_codes: "",
  institution_id: String(institution_id),
  class_teacher_grade: "",
  class_teacher_section: "",
  metadata: { learner: {}, teacher: {} },
  gender: -1,
  language: -1,
  time_zone: "",
  time_slot: "",
  date_of_birth: "",
});

function readMetadata(text: string | null | undefined): UserForm["metadata"] {
  let stored: Partial<UserForm["metadata"]> | null = {};
  try {
    stored = JSON.parse(text || "{}");
  } catch {
    // A text that nobody can read says nothing.
  }
  return { ...stored, learner: stored?.learner ?? {}, teacher: stored?.teacher ?? {} };
}

/** Records hold years as numbers and as texts. */
const yearOf = (session: Id | null | undefined) => Number(session) || "";

export function placeIn({ metadata: { learner } }: Pick<UserForm, "metadata">): LearnerPlace {
  const { grade, section, session } = learner;
  return { grade: String(grade ?? ""), section: section ?? "", session: yearOf(session) };
}
export const teachingYear = ({ metadata }: UserForm) => yearOf(metadata.teacher.session);

/** The metadata with another place or year, and with all else that it held. */
export const withPlace = ({ metadata }: UserForm, place: LearnerPlace | undefined) => ({
  metadata: { ...metadata, learner: { ...metadata.learner, ...place } },
});
export const withTeachingYear = ({ metadata }: UserForm, session: number | "") => ({
  metadata: { ...metadata, teacher: { ...metadata.teacher, session } },
});

/** A stored list as the options write it; what they don't know stays. */
const spelled = (stored: string | null | undefined, options: TextOption[]): string =>
  codesOf(stored)
    .map(
      (name) =>
        options.find(({ value }) => value.toLowerCase() === name.toLowerCase())?.value ?? name,
    )
    .join();

const numberOr = (missing: number, value: Id | null | undefined) =>
  value === null || value === undefined || value === "" ? missing : Number(value);

export function userForm(institution_id: Id, user: ManagedUser): UserForm {
  const roles = codesOf(user.roles?.toLowerCase()).map((role) => (role === "cr1" ? "cr" : role));
  return {
    ...newUser(institution_id),
    email: user.email ?? "",
    username: user.username ?? "",
    full_name: user.full_name ?? "",
    roles: roles.join(),
    cms_grades: spelled(user.cms_grades_access, GRADE_OPTIONS),
    cms_subjects: spelled(user.cms_subjects_access, SUBJECT_OPTIONS),
    learner_class_codes: user.learner_class_codes ?? "",
    teacher_class_codes: user.teacher_class_codes ?? "",
    class_teacher_grade: String(user.class_teacher_grade ?? ""),
    class_teacher_section: user.class_teacher_section ?? "",
    metadata: readMetadata(user.metadata),
    gender: numberOr(-1, user.gender),
    language: numberOr(-1, user.current_language),
    time_zone: user.time_zone ?? "",
    time_slot: user.time_slot ?? "",
    date_of_birth: user.date_of_birth?.slice(0, 10) ?? "",
  };
}

/** The record after the form has been saved. */
export function savedUser(user: ManagedUser, form: UserForm): ManagedUser {
  const { cms_grades, cms_subjects, language, metadata, ...same } = { ...form, password: "" };
  return {
    ...user,
    ...same,
    cms_grades_access: cms_grades,
    cms_subjects_access: cms_subjects,
    current_language: language,
    metadata: JSON.stringify(metadata),
  };
}

const isContentRole = (role: string) => CMS_ROLE_OPTIONS.some(({ value }) => value === role);
export const hasContentRole = ({ roles }: Pick<UserForm, "roles">) =>
  codesOf(roles).some(isContentRole);

/** Authoring roles stand behind the others. */
function sortRoles(roles: string[]): string[] {
  return [...roles.filter((role) => !isContentRole(role)), ...roles.filter(isContentRole)];
}

/**
 * What the form becomes with other roles. Classes go with the role that they belong to, and come back
 * with it: `former` is the form as it was when it last had each role.
 */
export function withRoles(
  form: UserForm,
  roles: string[],
  former: Record<string, UserForm | undefined> = {},
): Partial<UserForm> {
  const changed = { roles: sortRoles(roles).join() };
  const hasNoAccess = !form.cms_grades && !form.cms_subjects;
  const [learner, teacher] = ["learner", "teacher"].map((role) =>
    roles.includes(role) ? (former[role] ?? form) : undefined,
  );
  return {
    ...changed,
    ...(hasContentRole(changed) && hasNoAccess && { cms_grades: "All", cms_subjects: "All" }),
    learner_class_codes: learner?.learner_class_codes ?? "",
    teacher_class_codes: teacher?.teacher_class_codes ?? "",
    metadata: {
      ...form.metadata,
      learner: learner?.metadata.learner ?? {},
      teacher: teacher?.metadata.teacher ?? {},
    },
  };
}

/** What every form sends. */
function asSent(form: UserForm) {
  const isAuthor = hasContentRole(form);
  return {
    ...form,
    password: form.password && digestOf(form.password),
    roles: normalizeCmsRoles(sortRoles(codesOf(form.roles)).join()),
    cms_grades: isAuthor ? form.cms_grades : "",
    cms_subjects: isAuthor ? form.cms_subjects : "",
    metadata: JSON.stringify(form.metadata),
  };
}

/** A new user's place in a role says nothing without a class in it. */
export function userAsSent(form: UserForm) {
  const { metadata, learner_class_codes, teacher_class_codes } = form;
  const learner = learner_class_codes ? metadata.learner : {};
  const teacher = teacher_class_codes ? metadata.teacher : {};
  return asSent({ ...form, metadata: { learner, teacher } });
}

/** Only the religious-studies school keeps everything of a user that a form can hold. */
export function userChange(user_id: Id, form: UserForm, isReligiousSchool: boolean) {
  const { gender, language, time_zone, time_slot, date_of_birth, ...sent } = asSent(form);
  const more = { gender, language, time_zone, time_slot, date_of_birth };
  return { ...sent, user_id: String(user_id), ...(isReligiousSchool && more) };
}

/** A new user needs a password, a known one a name to sign in with. */
export function userRules(isNew: boolean, offersContentRoles: boolean): FormRules<UserForm> {
  const isAuthor = (form: UserForm) => offersContentRoles && hasContentRole(form);
  return {
    username: ({ username }) => !isNew && !username && "user_required",
    email: ({ email }) =>
      email !== "" && !validateEmailFormat(email) && "contact_email_address_invalid",
    password({ password }) {
      if (!password) return isNew && "password_required";
      return password.length < 8 && "password_valid_error";
    },
    full_name: ({ full_name }) => !full_name && "full_name_required",
    roles: ({ roles }) => !roles && "roles_required",
    cms_grades: (form) => isAuthor(form) && !form.cms_grades && "grade_required",
    cms_subjects: (form) => isAuthor(form) && !form.cms_subjects && "subject_required",
  };
}
