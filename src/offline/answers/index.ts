import { get } from "svelte/store";
import { EnumRoles } from "../../core/enums";
import { host } from "../../core/host/host";
import type { ApiReply, UserSession } from "../../core/records";
import { apis } from "../../core/server/operations";
import { isStranded } from "../../core/server/offline";
import { type ApiRequest, RequestFailure } from "../../core/server/transport";
import { knowsPerson } from "../stored-users";
import { accountAnswers } from "./account";
import type { Answers, Person } from "./answer";
import { lessonAnswers } from "./lessons";
import { progressAnswers } from "./progress";
import { reportAnswers } from "./reports";
import { schoolAnswers } from "./school";

type Exec = (fields: unknown, person: Person) => Promise<Partial<ApiReply>>;

const answers: Answers = {
  ...accountAnswers,
  ...schoolAnswers,
  ...lessonAnswers,
  ...progressAnswers,
  ...reportAnswers,
};

/** The same by the paths that requests name. */
const offlineOperations = new Map(
  Object.entries(answers).map(([name, exec]) => [apis[name as keyof Answers].api, exec as Exec]),
);

const aboutPeople = new Set(
  Object.keys(accountAnswers).map((name) => apis[name as keyof Answers].api),
);

/** Whoever has no lessons here, or has never been heard of on a school's computer, has some at the school. */
const isStranger = async ({ user_id }: UserSession) =>
  get(isStranded) || (Boolean(host.shell) && !(await knowsPerson(user_id)));

/** A phone keeps classes for learners and campus administrators: a teacher has some all the same. */
const lacksClasses = (user: UserSession) =>
  host.followsConnection && user.active_role === EnumRoles.TEACHER;

/**
 * What this device answers in the place of the server. What it knows nothing of is empty, but not on a
 * phone: there the server comes and goes, and nobody may hear that it has no such assignment.
 */
export async function offlineAPIHandler(request: ApiRequest): Promise<ApiReply> {
  const { api, params, isPressed } = request;
  const { user_data = {}, ...fields } = params;
  console.log("Offline API called", api);
  const exec = offlineOperations.get(api);
  if (!exec) {
    // Nobody may be told that something is done which only the server can do, nor principals that
    // their school has no results: all of them are there.
    const { active_role } = user_data as UserSession;
    const isServers = isPressed || host.followsConnection || active_role === EnumRoles.PRINCIPAL;
    if (isServers) throw new RequestFailure();
    console.error(`Haven't found the ${api} in the offline mode`);
    return { error_code: 0, data: {} };
  }
  if (!aboutPeople.has(api) && (await isStranger(user_data as UserSession))) {
    throw new RequestFailure();
  }
  const reply = await exec(fields, user_data as Person);
  const isEmptyList = Array.isArray(reply.data) && reply.data.length === 0;
  if (isEmptyList && lacksClasses(user_data as UserSession)) throw new RequestFailure();
  return { error_code: 0, data: {}, ...reply };
}
