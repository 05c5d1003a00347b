import type { ApiReply } from "../../core/records";
import { apis } from "../../core/server/operations";
import { type ApiRequest, RequestFailure } from "../../core/server/transport";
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

/** What this device answers in the place of the server; what it knows nothing of is empty. */
export async function offlineAPIHandler(request: ApiRequest): Promise<ApiReply> {
  const { api, params, isPressed } = request;
  console.log("Offline API called", api);
  const exec = offlineOperations.get(api);
  if (!exec) {
    // Nobody may be told that something is done which only the server can do.
    if (isPressed) throw new RequestFailure();
    console.error(`Haven't found the ${api} in the offline mode`);
    return { error_code: 0, data: {} };
  }
  const { user_data = {}, ...fields } = params;
  return { error_code: 0, data: {}, ...(await exec(fields, user_data as Person)) };
}
