import { get } from "svelte/store";
import {
  PRINCIPAL_FILTER,
  SUBJECT_SPECIFIC_PRINCIPAL_FILTER,
  TEACHER_PERFORMANCE_FILTER,
} from "../../core/constants";
import { EnumRoles } from "../../core/enums";
import { keepFilter, persistFilter } from "../../core/filters";
import type { ClassOption, Id } from "../../core/records";
import { navigate } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { openSignInLink } from "../../core/session/open-sign-in-link";
import { updateRouterStore, userStore } from "../../core/stores";
import { configStore } from "../../core/tenant";
import { classNameFormate } from "../../core/values/text";
import { ask } from "../../core/server/ask";
import { send } from "../../core/server/send.svelte";
import { keptRange, periodOf } from "../ranges";
import { ALL_GRADES, schoolId } from "../school";
import type { ReportRow } from "./rows";

/** Where the rows of the tables lead. */

type School = { institution_id: Id; institution_name: string } & Partial<
  Record<"default_language" | "languages" | "school_family_id", Id>
>;
type ClassOfPerson = {
  id: number;
  class_code?: string;
  alias: string | null;
  subject: string;
  grade: string;
  section: string;
  start_date: string;
  end_date: string;
};

declare module "../../core/server/api" {
  interface Operations {
    principal_users_classes: {
      sends: { user_id: Id; institution_id: Id };
      gives: ClassOfPerson[];
    };
    jwt_principal_role: { sends: School; gives: { auth_token: string } };
  }
}

/** The classes that a person learns in, to choose from. */
export async function getClassOptions(user_id: Id): Promise<ClassOption[] | undefined> {
  const fields = { user_id, institution_id: get(schoolId) ?? 0 };
  const classes = await ask("principal_users_classes", fields);
  if (!Array.isArray(classes)) return classes && [];
  return (classes as ClassOfPerson[]).map(({ id, alias, ...room }) => ({
    ...room,
    label: classNameFormate({ alias, ...room }),
    value: id,
    class_id: id,
  }));
}

type From = { isTeacher?: boolean; isFromSubject?: boolean };

export function openPerson(row: ReportRow, { isTeacher = false, isFromSubject = false }: From) {
  updateRouterStore({
    user_detail_user_id: row.user_id,
    user_detail_full_name: row.full_name,
    user_detail_is_teacher: isTeacher,
    is_krv_subject_specific: isFromSubject,
  });
  // The page of a person has a period of its own. It begins with the one whose figures led there.
  const list = isFromSubject ? SUBJECT_SPECIFIC_PRINCIPAL_FILTER : PRINCIPAL_FILTER;
  keepFilter(TEACHER_PERFORMANCE_FILTER, keptRange(list));
  if (get(userStore).active_role === EnumRoles.TEACHER) {
    navigate(Enum_Routs.TEACHER_PERFORMANCE_DETAIL.link);
    return;
  }
  navigate(Enum_Routs.PRINCIPAL_PERFORMANCE_DETAIL.link);
}

/** As the principal of that school, in a window of its own. */
export function openSchool(row: ReportRow): Promise<void> {
  const { default_language, languages } = get(configStore).config[0] ?? {};
  const fields = {
    institution_id: row.institution_id!,
    institution_name: row.name!,
    default_language,
    languages,
  };
  const { school_family_id } = get(userStore);
  const reply = send("jwt_principal_role", { ...fields, school_family_id });
  // From a phone's card one goes on with what was last chosen in a school.
  if (matchMedia("(min-width: 48em)").matches) {
    const selectedWeek = "11 months";
    const filter = { selectedGrade: ALL_GRADES, selectedWeek, ...periodOf(selectedWeek) };
    persistFilter(filter, PRINCIPAL_FILTER);
  }
  return openSignInLink("/principal", fields, reply);
}
