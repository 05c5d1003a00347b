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
  ["/learner/class/dashboard", 501],
  ["/learner/tollan/tests/forms", 900],
])("the tests of another language don't take the place of the open class: %s", async (at, id) => {
  const server = holdReplies();
  address.path = at;
  routerStore.set({ class_id: 501 });
  const switching = switchLanguage(false, 1);
  const tests = [{ cms_course_id: 90, class_id: 900 }];
  await (await server.next("learner/simulation/classes")).reply(tests);
  await (await server.next("user/language/switch")).reply(null);
  await switching;
  expect(get(routerStore)).toMatchObject({ cms_course_id: 90, class_id: id });
});
