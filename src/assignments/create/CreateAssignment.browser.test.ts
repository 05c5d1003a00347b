import dayjs from "dayjs";
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { page, userEvent } from "vitest/browser";
import type { AssignmentRecord } from "../../core/records";
import { holdReplies } from "../../core/server/replies.fixture";
import { logoutUser, returnToSignIn } from "../../core/session/session";
import { drafts, routerStore, updateUserStore, userStore } from "../../core/stores";
import { AssignmentForm } from "./assignment-form.svelte";
import CreateAssignment from "./CreateAssignment.svelte";
import { shownMoment } from "../date-texts";
import { validateNewAssignment } from "./faults";

const classes = [
  { class_id: 1, subject: "Science", grade: "7", section: "A" },
  { class_id: 2, subject: "Maths", grade: "7", section: "A" },
];
const learners = [
  { user_id: 34, full_name: "Zarmina" },
  { user_id: 345, full_name: "Yusuf" },
];

let server: ReturnType<typeof holdReplies>;

beforeEach(async () => {
  // In the last minute of a day the usual due date is over.
  vi.setSystemTime("2026-05-10T08:00:00");
  await page.viewport(1280, 800);
  server = holdReplies();
  history.replaceState(null, "", "/teacher/assignments/create");
  userStore.set({ user_id: 2, active_role: "teacher" });
  routerStore.set({ back_url: "/teacher/dashboard" });
  drafts.set({});
});

const button = (name: string) => page.getByRole("button", { name, exact: true });
const field = (name: string) => page.getByRole("combobox", { name });
const tick = (name: string) => page.getByRole("checkbox", { name }).click();

test("an assignment goes to the learners of the class that was chosen last, with its modules", async () => {
  const modules = [{ content_type: "DOCUMENT", cms_content_id: 7, title: "Notes" }];
  routerStore.set({ back_url: "/teacher/lesson/player", assign_modules: modules });
  render(CreateAssignment);
  await (await server.next("classes")).reply(classes);
  await page.getByLabelText("Title").fill("Essay");
  await page.getByLabelText("Total marks").fill("1500");
  await expect.element(page.getByLabelText("Total marks")).toHaveValue(999);

  await field("Classes").click();
  await tick("Science 7 A");
  const first = await server.next("class/learners");
  await tick("Science 7 A");
  await tick("Maths 7 A");
  const second = await server.next("class/learners");
  expect([first.params.class_id, second.params.class_id]).toEqual(["1", "2"]);
  await second.reply(learners);
  await first.reply([{ user_id: 9, full_name: "Somebody else" }]);
  await userEvent.keyboard("{Escape}");
  await field("Students").click();
  await tick("Zarmina");
  await userEvent.keyboard("{Escape}");

  await button("Assign").click();
  const refused = await server.next("teacher/assignment/create");
  expect(refused.params).toMatchObject({
    class_ids: "2",
    user_ids: "345",
    title: "Essay",
    cms_content_ids: "7",
    json_data: modules,
    total_score: 999,
    rubric_data: {},
  });
  await refused.reply([], -1);
  // Nothing is lost, and the next press sends the same.
  await button("Assign").click();
  const accepted = await server.next("teacher/assignment/create");
  expect(accepted.params.json_data).toEqual(modules);
  await accepted.reply([]);
  expect(location.pathname).toBe("/teacher/assignments");
  expect(get(routerStore).assign_modules).toEqual([]);
});

test("a half-written assignment outlives the session, for its teacher alone, until it is left", async () => {
  const title = page.getByLabelText("Title");
  const open = async (user_id: number) => {
    userStore.set({ user_id, active_role: "teacher" });
    const screen = render(CreateAssignment);
    await (await server.next("classes")).reply(classes);
    return screen;
  };
  const first = await open(2);
  await title.fill("Essay");
  await page.getByLabelText("Instructions").fill("One page");
  await page.getByLabelText("Total marks").fill("10");
  logoutUser();
  first.unmount();

  const other = await open(3);
  await expect.element(title).toHaveValue("");
  other.unmount();
  const again = await open(2);
  await expect.element(title).toHaveValue("Essay");
  await expect.element(page.getByLabelText("Instructions")).toHaveValue("One page");
  await expect.element(page.getByLabelText("Total marks")).toHaveValue(10);
  await expect.element(button("Assign")).toBeEnabled();
  await page.getByRole("button", { name: /^Back/ }).click();
  again.unmount();
  await open(2);
  await expect.element(title).toHaveValue("");
});

test("whoever goes back to the lesson for another module finds what was written", async () => {
  const module = (cms_content_id: number, lesson_guid?: string) => ({
    content_type: "DOCUMENT",
    title: `Page ${cms_content_id}`,
    cms_content_id,
    lesson_guid,
  });
  const title = page.getByLabelText("Title");
  const open = async (...assign_modules: ReturnType<typeof module>[]) => {
    routerStore.set({ back_url: "/teacher/lesson/player", assign_modules });
    const screen = render(CreateAssignment);
    await (await server.next("classes")).reply(classes);
    return screen;
  };
  const first = await open(module(1, "A"), module(2, "A"), module(9));
  await title.fill("Essay");
  await page.getByRole("button", { name: /^Back/ }).click();
  first.unmount();

  const again = await open(module(2, "A"), module(3, "A"));
  await expect.element(title).toHaveValue("Essay");
  const pages = page.getByText(/^Page/);
  await expect
    .poll(() => pages.elements().map((one) => one.textContent))
    .toEqual(["Page 2", "Page 3", "Page 9"]);
  again.unmount();

  await open(module(4, "B"));
  await expect.element(title).toHaveValue("");
});

test("on a phone the settings show what is missing, send the rest, and are told in one line", async () => {
  await page.viewport(360, 740);
  render(CreateAssignment);
  await (await server.next("classes")).reply(classes);
  await page.getByLabelText("Title").fill("Essay");
  await button("Assign").click();
  const marks = page.getByLabelText("Total marks");
  await expect.element(marks).toHaveFocus();
  await expect.element(marks).toBeInvalid();
  await userEvent.keyboard("۱۲٫۵");
  await expect.element(marks).toBeValid();

  const assign = page.getByRole("dialog", { name: "More" }).getByRole("button", { name: "Assign" });
  await assign.click();
  await expect.element(field("Classes")).toHaveFocus();
  await field("Classes").click();
  await tick("Science 7 A");
  await (await server.next("class/learners")).reply(learners);
  await userEvent.keyboard("{Escape}");
  await assign.click();
  const { params } = await server.next("teacher/assignment/create");
  expect(params).toMatchObject({ class_ids: "1", total_score: 12.5 });
  await button("Close").first().click();
  await expect.element(button("12.5 · Science 7 A · 10/05/2026")).toBeVisible();
});

const record: AssignmentRecord = {
  id: 5,
  class_id: 1,
  title: "Essay",
  description: "One page",
  assignment_type: 2,
  start_date: "2999-01-01 08:00:00",
  due_date: "2999-01-02 08:00:00",
  total_score: 20,
  json_data: '[{"content_type":"LINK","title":"A picture","direct_url":"https://school.test/"}]',
};

const { start_date, due_date } = record;
test.each([
  ["edit", "Update", "teacher/assignment/update", { assignment_id: 5, start_date, due_date }],
  ["create", "Assign", "teacher/assignment/create", { class_ids: "1", user_ids: "34,345" }],
])("the form begins with another assignment to %s one", async (place, save, api, sent) => {
  history.replaceState(null, "", `/teacher/assignments/${place}`);
  routerStore.set({ back_url: "/teacher/assignments/detail", previous_url: "/teacher/dashboard" });
  updateUserStore({ duplicateAssignmentData: { assignmentDetails: record } });
  const screen = render(CreateAssignment);
  await (await server.next("classes")).reply(classes);
  await (await server.next("class/learners")).reply(learners);
  await expect.element(page.getByLabelText("Title")).toHaveValue("Essay");
  const isEdit = place === "edit";
  expect(button("Remove").elements()).toHaveLength(isEdit ? 0 : 1);
  expect((field("Classes").element() as HTMLButtonElement).disabled).toBe(isEdit);

  await button(save).click();
  const { params } = await server.next(api);
  expect(params).toMatchObject({ title: "Essay", total_score: 20, ...sent });
  expect(params.due_date === record.due_date).toBe(isEdit);
  await button("Back to Assignment").click();
  expect(get(routerStore).back_url).toBe("/teacher/dashboard");
  screen.unmount();
  expect(get(userStore).duplicateAssignmentData).toBeUndefined();
});

test("what was changed when the session ended is there again, in that assignment alone", async () => {
  const instructions = page.getByLabelText("Instructions");
  const open = async (id: number) => {
    history.replaceState(null, "", "/teacher/assignments/edit");
    routerStore.set({ back_url: "/teacher/assignments/detail" });
    const duplicateAssignmentData = { assignmentDetails: { ...record, id } };
    userStore.set({ user_id: 2, active_role: "teacher", duplicateAssignmentData });
    const screen = render(CreateAssignment);
    await (await server.next("classes")).reply(classes);
    return screen;
  };
  const first = await open(5);
  await instructions.fill("Two pages");
  returnToSignIn();
  first.unmount();

  const other = await open(6);
  await expect.element(instructions).toHaveValue("One page");
  other.unmount();
  await open(5);
  await expect.element(instructions).toHaveValue("Two pages");
});

test("work that is scheduled for today begins now, not earlier in the day", async () => {
  render(CreateAssignment);
  await (await server.next("classes")).reply(classes);
  vi.setSystemTime("2026-05-10T09:30:00");
  const schedule = page.getByLabelText("Schedule On");
  await schedule.click();
  await userEvent.click(document.querySelector(".flatpickr-calendar.open .today")!);
  await userEvent.keyboard("{Escape}");
  await expect.element(schedule).toHaveValue("2026-05-10 9:30 AM");
});

const inMinutes = (minutes: number) => shownMoment(dayjs().add(minutes, "minute"));
const quiz = { content_type: "ASSESSMENT" };
const graded = { content_type: "DOCUMENT", is_rubric_assignment: 1 };

type Case = [fault: string | undefined, fields: Partial<AssignmentForm>, start?: number];

test.each<Case>([
  [undefined, {}],
  ["assignment_title_missing", { assignment_title: " " }],
  ["assignment_total_marks_missing", { totalMarks: "" }],
  ["assignment_total_marks_missing", { totalMarks: "0" }],
  [undefined, { totalMarks: "", modules: [quiz] }],
  ["assignment_classes_missing", { classes: "" }],
  ["assignment_students_missing", { isStudentDisabled: false }],
  ["due_date_before_today", { due_datetime: "2026-01-01 11:59 PM" }],
  ["schedule_date_before_today", {}, -4],
  [undefined, {}, -1],
  ["schedule_date_before_due_date", {}, 90],
  ["schedule_date_equal_due_date", {}, 60],
  ["auto_grade_module_cannot_be_attached", { modules: [graded, quiz] }],
  ["class_student_missing", { classes: "1" }],
])("%s is what is wrong with %j, given in %s minutes", (fault, fields, start) => {
  const form = new AssignmentForm();
  form.rooms = classes;
  Object.assign(form, {
    assignment_title: "Essay",
    totalMarks: "10",
    classes: "All",
    due_datetime: inMinutes(60),
    start_datetime: start ? inMinutes(start) : "",
    ...fields,
  });
  expect(validateNewAssignment(form)).toBe(fault);
});

test("all classes are everybody, whoever was chosen in one of them before", async () => {
  const form = new AssignmentForm();
  form.rooms = classes;
  form.chooseClasses("1");
  await (await server.next("class/learners")).reply(learners);
  form.learners.chosen = "34";
  expect(form.asNew()).toMatchObject({ class_ids: "1", user_ids: "34" });
  form.chooseClasses("All");
  expect(form.asNew()).toMatchObject({ class_ids: "1,2" });
  expect(form.asNew()).not.toHaveProperty("user_ids");
});

test("a class whose learners didn't come is not called empty", async () => {
  const form = new AssignmentForm();
  Object.assign(form, { rooms: classes, assignment_title: "Essay", totalMarks: "10" });
  form.chooseClasses("1");
  await (await server.next("class/learners")).fail();
  await expect.poll(() => validateNewAssignment(form)).toBe("class_students_not_loaded");
  void form.learners.retry();
  await (await server.next("class/learners")).reply([]);
  expect(validateNewAssignment(form)).toBe("class_student_missing");
});

test("modules decide how work is marked, and whoever marks by hand again types the marks anew", () => {
  const form = new AssignmentForm();
  const marks = () => [form.assignmentType, form.totalMarks];
  form.totalMarks = "10";
  const notes = { content_type: "DOCUMENT" };
  form.modules = [notes, quiz, graded];
  form.remove(graded);
  form.remove(quiz);
  expect(marks()).toEqual([2, ""]);
  form.modules = [notes, graded];
  expect(marks()).toEqual([2, "100"]);
  form.remove(graded);
  expect(marks()).toEqual([2, "100"]);
  form.toggleUngraded();
  form.modules = [notes, graded];
  expect(marks()).toEqual([2, "100"]);
});

test("an assignment whose reply was lost is sent again only if a class lacks it", async () => {
  render(CreateAssignment);
  await (await server.next("classes")).reply(classes);
  await page.getByLabelText("Title").fill("Essay");
  await page.getByLabelText("Total marks").fill("10");
  await field("Classes").click();
  await tick("All");
  await userEvent.keyboard("{Escape}");

  await button("Assign").click();
  const lost = await server.next("teacher/assignment/create");
  await lost.fail();
  const [start_date, due_date] = [lost.params.start_date, lost.params.due_date].map((time) =>
    String(time).replace(" ", "T"),
  );
  const older = "2026-01-01T08:00:00";
  const calendar = async (...begins: (string | undefined)[]) => {
    const result = begins.map((begin, index) => ({
      ...{ class_id: index + 1, title: "Essay", due_date },
      start_date: begin ?? start_date,
    }));
    await (await server.next("teacher/assignments")).reply({ result, total_pages: 1 });
  };
  await calendar(undefined, older);
  expect(location.pathname).toBe("/teacher/assignments/create");

  // It may have been slow: the next press looks before it sends.
  await button("Assign").click();
  await calendar(older, older);
  await (await server.next("teacher/assignment/create")).fail();
  await calendar(older, older);
  await button("Assign").click();
  await calendar(undefined, undefined);
  await expect.poll(() => location.pathname).toBe("/teacher/assignments");
  expect(server.waiting()).not.toContain("teacher/assignment/create");
});
