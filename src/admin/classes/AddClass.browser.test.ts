import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { holdReplies } from "../../core/server/replies.fixture";
import { gradesStore, temporaryUserStore, updateUserStore } from "../../core/stores";
import AddClass from "./AddClass.svelte";

let server: ReturnType<typeof holdReplies>;

const room = {
  id: 57,
  class_code: "Science-7-A-0326",
  grade: "7",
  subject: "Science",
  section: "A",
  alias: "Experiments",
  course: "71",
  start_date: "2026-03-21T00:00:00.000Z",
  end_date: "2026-12-15T00:00:00.000Z",
  is_active: "1",
  default_language: "1",
};
const courses = [
  { cms_course_id: 70, title: "Library", grade: "7", subject: null },
  { cms_course_id: 71, title: "Science, Grade 7", grade: "7", subject: "science" },
  { cms_course_id: "71", title: "Science, Grade 7", grade: "7", subject: "Science" },
];

beforeEach(async () => {
  // Room for what is said of a refusal, beside the buttons.
  await page.viewport(1280, 1200);
  server = holdReplies();
  // Another window, with another campus in it, has stored its lessons last.
  const others = [{ ...courses[1], title: "Science of another campus" }];
  updateUserStore({ institution_id: 9, classTableData: [room], courses: others });
  gradesStore.set([]);
});

test("a refused change leaves the form open; one that is taken renews the grades after it", async () => {
  history.replaceState(null, "", "/campus-admin/addclass/57");
  render(AddClass);
  await (await server.next("admin/institute/courses")).reply(courses);
  await expect
    .element(page.getByRole("combobox", { name: "Lessons" }))
    .toHaveTextContent("Science, Grade 7");
  await page.getByRole("switch", { name: "Active" }).click();
  for (const code of [-1, 1]) {
    await page.getByRole("button", { name: "Save Changes" }).click();
    const call = await server.next("admin/classes/update");
    expect(call.params).toEqual({
      class_id: "57",
      course: "71",
      start_date: "2026-03-21",
      end_date: "2026-12-15",
      is_active: false,
      institution_id: 9,
      // Nobody touched it.
      alias: "Experiments",
      default_language: 1,
    });
    await call.reply({}, code);
    expect(location.pathname).toBe("/campus-admin/addclass/57");
    expect(server.waiting()).toEqual([]);
  }
  await page.getByRole("button", { name: "Save Changes" }).click();
  await (await server.next("admin/classes/update")).reply({});
  expect(location.pathname).toBe("/campus-admin/classes");
  await (await server.next("admin/institute/classes")).reply([room]);
});

test("a class shows the lessons and the language that it has, though none is offered any more", async () => {
  temporaryUserStore.set({ languages: "0" });
  updateUserStore({ institution_id: 10, classTableData: [{ ...room, course: "99" }] });
  history.replaceState(null, "", "/campus-admin/addclass/57");
  render(AddClass);
  await (await server.next("admin/institute/courses")).reply(courses);
  const lessons = page.getByRole("combobox", { name: "Lessons" });
  await expect.element(lessons).toHaveTextContent("Lessons 99");
  await expect
    .element(page.getByRole("combobox", { name: "Language" }))
    .toHaveTextContent("Pashto");
  temporaryUserStore.set({});
});

test("a class that the list did not hand over leads back to it", async () => {
  history.replaceState(null, "", "/campus-admin/addclass/58");
  render(AddClass);
  expect(location.pathname).toBe("/campus-admin/classes");
});

test("a class that was stored without a subject and section can be changed all the same", async () => {
  updateUserStore({ classTableData: [{ ...room, subject: null, section: null }] });
  history.replaceState(null, "", "/campus-admin/addclass/57");
  render(AddClass);
  await expect
    .element(page.getByRole("combobox", { name: "Subject" }))
    .not.toHaveTextContent("null");
  await page.getByRole("button", { name: "Save Changes" }).click();
  const { params } = await server.next("admin/classes/update");
  expect(params).toMatchObject({ class_id: "57", alias: "Experiments" });
});
