import { apis } from "../src/core/server/operations";
import { accountOf } from "./accounts";
import { classOperations } from "./classes";
import { courseOperations } from "./courses";
import { frameOperations } from "./frame";
import { type Call, type Handler, toReply } from "./operation";
import { playerOperations } from "./player";
import { sessionOperations } from "./session";
import { tenantOperations } from "./tenant";

type Answer = { status: number; reply: unknown };

/** A fresh school: every start of the program begins with one. */
export function openSchool() {
  const handlers = new Map<string, Handler>();
  for (const operations of [
    sessionOperations(),
    tenantOperations(),
    classOperations(),
    courseOperations(),
    playerOperations(),
    frameOperations(),
  ]) {
    for (const [name, handle] of Object.entries(operations) as [keyof typeof apis, Handler][]) {
      handlers.set(apis[name].api, handle);
    }
  }
  const needToken = new Set(
    Object.values(apis).flatMap(({ api, isAuthentication }) => (isAuthentication ? api : [])),
  );
  // Asked before anybody has signed in.
  needToken.delete(apis.tenant_config.api);

  return function answer(path: string, params: Call["params"], token: string): Answer {
    const account = accountOf(token);
    if (needToken.has(path) && !account) return { status: 401, reply: {} };
    const handler = handlers.get(path);
    return { status: 200, reply: toReply(handler ? handler({ params, account }) : []) };
  };
}
