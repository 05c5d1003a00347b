import { flushSync } from "svelte";
import { expect, test, vi } from "vitest";
import { pageContext } from "./page-context.svelte";
import { routerStore, updateRouterStore } from "./stores";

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
