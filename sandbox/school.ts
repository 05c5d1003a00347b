import { apis } from "../src/core/server/operations";
import { type Call, Envelope, type Handlers } from "./operation";
import type { School } from "./per-school";
import { accountOf, VISITOR } from "./people";

type Handler = (call: Call<unknown>) => unknown;
type Answer = { status: number; reply: object };

/** Every file of the folder answers the operations of one subject. */
const files = import.meta.glob<Handlers | undefined>("./answers/*.ts", {
  eager: true,
  import: "handlers",
});

const handlers = new Map<string, Handler>();
for (const [file, answered] of Object.entries(files)) {
  for (const [name, handle] of Object.entries(answered ?? {})) {
    const path = apis[name as keyof Handlers].api;
    if (handlers.has(path)) throw new Error(`${file} answers "${name}", as another file does.`);
    handlers.set(path, handle as Handler);
  }
}

for (const [name, { api }] of Object.entries(apis)) {
  // Else it would seem to do what nobody does.
  if (!handlers.has(api)) throw new Error(`No file of sandbox/answers/ answers "${name}".`);
}

const needToken = new Set(
  Object.values(apis).flatMap(({ api, isAuthentication }) => (isAuthentication ? api : [])),
);
// Asked before anybody has signed in, or to learn that a session is over.
const OPEN = ["tenant_config", "signup_request_verify", "refresh_token", "zep_contact_us"] as const;
for (const name of OPEN) needToken.delete(apis[name].api);

/** What a school replies to a call of an operation's path. */
export async function answer(
  school: School,
  path: string,
  { params, origin, token }: { params: unknown; origin: string; token: string },
): Promise<Answer> {
  const account = accountOf(school, token);
  if (!account && needToken.has(path)) return { status: 401, reply: {} };
  const call = { params, account: account ?? VISITOR, token, school, origin };
  const result = (await handlers.get(path)?.(call)) ?? [];
  const fields = result instanceof Envelope ? result.fields : { data: result };
  return { status: 200, reply: { error_code: 0, error_message: "", data: {}, ...fields } };
}
