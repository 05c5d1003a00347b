import { flushSync } from "svelte";
import { get } from "svelte/store";
import { expect, test, vi } from "vitest";
import { keepContexts, pageContext } from "./page-context.svelte";
import { routerStore, updateRouterStore, userStore } from "./stores";

test("a page loads again for a field that it uses, not for every write", () => {
  updateRouterStore({ class_id: 7 });
  const context = pageContext("class_id");
  const load = vi.fn();
  const end = $effect.root(() => {
    $effect(() => load(context.class_id));
  });
  const write = (fields: Parameters<typeof updateRouterStore>[0]) => {
    updateRouterStore(fields);
    flushSync();
  };

  flushSync();
  write({ lastLessonScrollY: 300 });
  write({ class_id: 7, selectedTab: 1 });
  expect(load.mock.calls).toEqual([[7]]);
  write({ class_id: 8 });
  routerStore.set({});
  flushSync();
  expect(load.mock.calls).toEqual([[7], [8], [undefined]]);
  end();
});

test("the way back finds what a page was about, and no page of whoever was here before", async () => {
  keepContexts();
  const open = async (user_id: number, assignment_id: number) => {
    userStore.set({ user_id, auth_token: "T" });
    history.pushState(null, "", `/learner/assignments/detail?${assignment_id}`);
    updateRouterStore({ assignment_id });
    await vi.waitFor(() => expect(history.state?.context).toContain(String(assignment_id)));
  };
  await open(1, 901);
  await open(2, 902);
  await open(2, 903);
  history.back();
  await expect.poll(() => get(routerStore).assignment_id).toBe(902);
  history.back();
  await expect.poll(() => location.pathname).toBe("/");
  expect(get(routerStore).assignment_id).toBe(902);
});
