/*
 * Renders a list of three contents, one of them for teachers only, and checks which rows each role
 * sees and which presses indexChanged hears. The role comes from the shared user store, so each
 * test sets it before it renders, and the mock is shared too and cleared before each test.
 */
import { page } from "vitest/browser";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { updateUserStore } from "../core/stores";
import ToggleList from "./ToggleList.svelte";

const { innerWidth: width, innerHeight: height } = window;
const indexChanged = vi.fn();

function open() {
  const video = (number: string, more = {}) => ({
    content_type_title: { value: "Video", number },
    ...more,
  });
  const items = [
    { content_type_title: { value: "Assessment" }, is_teacher_only: 1 },
    video("1", { module_alias: "null" }),
    video("2", { module_alias: "How plants drink" }),
  ];
  const screen = render(ToggleList, { data: { items }, indexChanged });
  return () => screen.getByRole("button");
}

beforeEach(() => indexChanged.mockClear());
afterEach(() => page.viewport(width, height));

test("learners see no contents for teachers, and their choices count without them", async () => {
  await page.viewport(1200, 700);
  updateUserStore({ active_role: "learner" });
  const rows = open();
  await expect.element(rows().first()).toHaveTextContent("Video 1");
  expect(rows().elements()).toHaveLength(2);
  await rows().filter({ hasText: "How plants drink" }).click();
  // The second video is at 2 among the items, but at 1 in the rows that a learner sees.
  expect(indexChanged).toHaveBeenCalledExactlyOnceWith(1);

  updateUserStore({ active_role: "teacher" });
  // The first list is still on the page with its 2 rows, and the new one adds all 3.
  expect(open()().elements().length).toBe(2 + 3);
});

test("a second press on a row counts only where the list lies over the content", async () => {
  updateUserStore({ active_role: "teacher" });
  const rows = open();
  await page.viewport(993, 700);
  await rows().first().click();
  // The first row is the chosen one already, so at 993 pressing it reports nothing, while at 992
  // the same press does.
  expect(indexChanged).not.toHaveBeenCalled();
  await page.viewport(992, 700);
  await rows().first().click();
  expect(indexChanged).toHaveBeenCalledExactlyOnceWith(0);
});
