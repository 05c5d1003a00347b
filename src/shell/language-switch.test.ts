import { get, writable } from "svelte/store";
import { expect, test, vi } from "vitest";
import { holdReplies } from "../core/server/replies.fixture";
import { routerStore } from "../core/stores";
import { switchLanguage } from "./language-switch";

const address = vi.hoisted(() => ({ path: "" }));
vi.mock("../core/editions", async (original) => ({
  ...(await original<object>()),
  isTollanInstance: () => true,
}));
vi.mock("../core/router", async (original) => ({
  ...(await original<object>()),
  path: { subscribe: (run: (path: string) => void) => writable(address.path).subscribe(run) },
}));

test.each([
  ["in a class", "/learner/class/dashboard", "/learner/class/dashboard", 501],
  ["before a class was opened", "/learner/tollan/tests", "/learner/class/dashboard", 501],
  ["in the tests", "/learner/tollan/tests", "/learner/tollan/tests/forms", 900],
])("the class of another language's tests, asked for %s", async (_, asked, answered, class_id) => {
  const server = holdReplies();
  address.path = asked;
  routerStore.set({ class_id: 501 });
  const switching = switchLanguage(false, 1);
  const request = await server.next("learner/simulation/classes");
  address.path = answered;
  await request.reply([{ cms_course_id: 90, class_id: 900 }]);
  await (await server.next("user/language/switch")).reply(null);
  await switching;
  expect(get(routerStore)).toMatchObject({ cms_course_id: 90, class_id });
});
