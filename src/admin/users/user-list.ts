import { get } from "svelte/store";
import { USER_FILTER } from "../../core/constants";
import type { Id, ManagedUser } from "../../core/records";
import { ask, lookUp } from "../../core/server/ask";
import { routerStore } from "../../core/stores";
import { everyPage, lengthOf, RecordList, type RecordPage } from "../record-list.svelte";

type Search = {
  institution_id: string;
  class_code: string;
  email: string;
  username: string;
  full_name: string;
  grade: string;
  subject: string;
  page: number;
  is_unenrolled_students: boolean;
};

declare module "../../core/server/api" {
  interface Operations {
    get_user: { sends: Search; gives: RecordPage<ManagedUser> };
    delete_user: { sends: { institution_id: Id; user_id: string }; gives: unknown };
  }
}

/** `type` is the field in which the text is looked for, a value of `USER_SEARCH_TYPE_OPTIONS`. */
export type UserFilter = Record<"type" | "search" | "grade" | "subject", string>;
export const EVERYBODY: UserFilter = { type: "username", search: "", grade: "", subject: "" };

export const userList = (institution_id: Id) =>
  new RecordList<ManagedUser, UserFilter>({
    load: ({ type, search, grade, subject }, page) =>
      ask("get_user", {
        institution_id: String(institution_id),
        class_code: "",
        email: type === "email" ? search : "",
        username: type === "username" ? search : "",
        full_name: type === "fullname" ? search : "",
        grade,
        subject,
        page,
        is_unenrolled_students: Boolean(get(routerStore).is_unenrolled_students),
      }),
    filter: EVERYBODY,
    filterKey: USER_FILTER,
    pageKey: "userPagination",
    institution_id,
    isForAlert: get(routerStore).is_unenrolled_students,
  });

type Name = Partial<Pick<ManagedUser, "username" | "email" | "full_name">>;

const look =
  (institution_id: Id, { username, email, full_name }: Name = {}) =>
  (page: number) =>
    lookUp("get_user", {
      institution_id: String(institution_id),
      class_code: "",
      // One of them, as in the list's own search.
      username: username ?? "",
      email: (!username && email) || "",
      full_name: (!username && !email && full_name) || "",
      grade: "",
      subject: "",
      page,
      is_unenrolled_students: false,
    });

/** All who are called so: for `send`, which looks what became of one of them. */
export const usersCalled = (institution_id: Id, name: Name) =>
  everyPage(look(institution_id, name));
export const countUsers = (institution_id: Id) => lengthOf(look(institution_id));
