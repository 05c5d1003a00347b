/*
 * Drives the search page through the shared stores and by clicks, while held replies let a test
 * choose the order in which answers come, or refuse them. A new text or a newly chosen class
 * starts a new search, and further pages add to the list. Opening a result puts its class and
 * course into `routerStore` and the loaded results into `lessonsStore`. The stores outlive an
 * unmounted page, which the test of the chosen class relies on.
 */
import { get } from "svelte/store";
import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { commonStore, filterStore, routerStore, subjectsStore, userStore } from "../../core/stores";
import { lessonsStore } from "../lessons.store";
import { holdReplies } from "../../core/server/replies.fixture";
import Search from "./Search.svelte";

/**
 * Both ends count: `found(1, 7, 2)` gives the seven lessons 1 to 7 and says that there are two
 * pages.
 */
const found = (first: number, last: number, total_pages = 1) => ({
  result: Array.from({ length: last - first + 1 }, (_, index) => ({
    lesson_guid: `${first + index}`,
    lesson_name: `Found ${first + index}`,
    subject: "Maths",
    class_id: 3,
    cms_course_id: 30,
  })),
  total_pages,
});

let server: ReturnType<typeof holdReplies>;
const next = () => server.next("lessons/search");

beforeEach(() => {
  server = holdReplies();
  userStore.set({ active_role: "learner", auth_token: "T" });
  // As a sign-out leaves them.
  subjectsStore.set(null);
  filterStore.set(null);
  commonStore.set({ searchString: "fr" });
});

test("an old search never stands under a new text", async () => {
  const screen = render(Search);
  const old = await next();
  commonStore.set({ searchString: "frac" });
  await (await next()).reply(found(1, 1));
  // Answered after the newer search, to show that the text decides and not the order of arrival.
  await old.reply(found(7, 8));
  await expect.element(screen.getByText("“frac”")).toBeVisible();
  await expect.element(screen.getByText("Found 1")).toBeVisible();
  await expect.element(screen.getByText("Found 7")).not.toBeInTheDocument();

  commonStore.set({ searchString: "refused" });
  await (await next()).reply({}, -1);
  await expect.element(screen.getByRole("button", { name: "Retry" })).toBeVisible();
  await expect.element(screen.getByText("No data found")).not.toBeInTheDocument();
  await expect.element(screen.getByText("Found 1")).not.toBeInTheDocument();
});

test("shows five, then all, then the next page, also when its first reply failed", async () => {
  const screen = render(Search);
  const names = () => screen.getByRole("listitem").elements().length;
  const more = screen.getByRole("button", { name: "Show more" });
  await (await next()).reply(found(1, 7, 2));
  expect(names()).toBe(5);
  await more.click();
  // The first click uncovers the two lessons that were loaded but not shown, 7 - 5, and asks the
  // server nothing.
  expect([names(), server.waiting()]).toEqual([7, []]);

  await more.click();
  await (await next()).reply({}, -1);
  await more.click();
  const second = await next();
  // Still page 2: the failed reply must not have moved the page on, or lessons 8 and 9 would be
  // skipped.
  expect(second.params).toMatchObject({ search_string: "fr", page: 2, class_id: 0 });
  await second.reply(found(8, 9, 2));
  expect(names()).toBe(9);
  await expect.element(more).not.toBeInTheDocument();

  await screen.getByRole("button", { name: "Found 8" }).click();
  // The course 30 comes from the row's `cms_course_id`.
  const context = { title: "Found 8", class_id: 3, course_id: 30, back_url: "/learner/search" };
  expect(get(routerStore)).toMatchObject(context);
  expect(get(lessonsStore).data).toHaveLength(9);
});

test("a lesson takes its class along, and nothing of what was open before", async () => {
  userStore.set({ active_role: "teacher", auth_token: "T" });
  // The found lesson carries no class title. It shares class 3 with this entry, from which the
  // title has to come.
  const maths = { subject: "Maths", grade: "7", section: "A", class_id: 3 };
  subjectsStore.set({ assignments: [{ ...maths, label: "Maths 7 A", value: "Maths 7 A" }] });
  routerStore.set({
    class_title: "Science 7 A",
    is_assignment: true,
    items: [{ content_type: "" }],
  });
  const screen = render(Search);
  await (await next()).reply(found(1, 1));
  await screen.getByRole("button", { name: "Found 1" }).click();
  const context = { class_title: "Maths 7 A", is_assignment: false, items: [] };
  expect(get(routerStore)).toMatchObject(context);
});

test("a chosen class starts again, and is still chosen after a visit to the player", async () => {
  const options = [
    { label: "All Subjects", value: "all", class_id: 0 },
    { label: "Maths 7 A", value: "Maths 7 A", class_id: 3 },
  ];
  subjectsStore.set({ assignments: options });
  const screen = render(Search);
  await (await next()).reply(found(1, 7, 2));
  await screen.getByRole("combobox").click();
  await screen.getByRole("option", { name: "Maths 7 A" }).click();
  expect((await next()).params).toMatchObject({ page: 1, class_id: 3 });
  screen.unmount();

  const again = render(Search);
  expect((await next()).params).toMatchObject({ page: 1, class_id: 3 });
  await expect.element(again.getByRole("combobox")).toHaveTextContent("Maths 7 A");
  again.unmount();

  // The next school year has other classes.
  subjectsStore.set({
    assignments: [options[0], { ...options[1], label: "Maths 8 A", class_id: 4 }],
  });
  // The new entry keeps the value "Maths 7 A" and differs in label and class id, so finding the
  // old choice by its value would pick class 4. The page must fall back to All Subjects, class 0.
  const later = render(Search);
  expect((await next()).params).toMatchObject({ class_id: 0 });
  await expect.element(later.getByRole("combobox")).toHaveTextContent("All Subjects");
});
