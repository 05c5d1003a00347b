import { get } from "svelte/store";
import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page, userEvent } from "vitest/browser";
import { holdReplies } from "../../core/server/replies.fixture";
import { gradingDrafts, routerStore, userStore } from "../../core/stores";
import { lzStringEncrypt } from "../../core/values/compact-values";
import TeacherAssignmentDetail from "./TeacherAssignmentDetail.svelte";

const HERE = "/teacher/assignments/detail";
const TEACHER = 2;
const [NEW, SUBMITTED, COMPLETED] = [0, 1, 2];

const assignment = {
  id: 5,
  class_id: 501,
  title: "Essay",
  assignment_type: 2,
  due_date: "2999-01-01T00:00:00",
  total_score: 10,
};

const student = (user_id: number, full_name: string, assignment_status: number, fields = {}) => ({
  id: 100 + user_id,
  user_id,
  assignment_id: 5,
  full_name,
  assignment_status,
  earned_score: null as number | null,
  total_score: 10,
  ...fields,
});

const remark = (receiver_id: number, text: string, attachments = "[]") => ({
  id: 70,
  sender_id: TEACHER,
  receiver_id,
  full_name: "Farid",
  text,
  attachments,
  posted_on: "2026-05-10T08:00:00",
  is_submission: 0,
  is_remark: 1,
});

let server: ReturnType<typeof holdReplies>;

beforeEach(async () => {
  await page.viewport(1280, 800);
  server = holdReplies();
  history.replaceState(null, "", HERE);
  userStore.set({ user_id: TEACHER, active_role: "teacher", auth_token: "T", full_name: "Farid" });
  routerStore.set({ assignment_id: 5, back_url: "/teacher/dashboard" });
  gradingDrafts.set({});
});

/** Opens the page and answers its requests, but for the posts of the learner who is shown. */
async function open(...students: ReturnType<typeof student>[]) {
  const screen = render(TeacherAssignmentDetail);
  await (await server.next("teacher/assignment/details")).reply([assignment]);
  await (await server.next("teacher/assignment/users")).reply(students);
  return screen;
}

const marksOf = (name: string) => page.getByRole("textbox", { name: `Marks: ${name}` });
const score = () => server.next("teacher/assignment/score");
const returned = () => server.next("teacher/assignment/status");
const confirm = () => page.getByRole("dialog").getByRole("button", { name: "Return" }).click();

test("an e-mail's link opens its learner, and that of somebody else ends the session", async () => {
  const link = (query: string) => `${HERE}?code=${encodeURIComponent(lzStringEncrypt(query))}`;
  history.replaceState(null, "", link(`a=5&s_u=8&u=${TEACHER}`));
  const screen = await open(student(7, "Zarmina", SUBMITTED), student(8, "Yusuf", NEW));
  expect((await server.next("assignment/posts")).params.receiver_id).toBe(8);
  await expect.element(page.getByRole("heading", { name: "Yusuf" })).toBeVisible();
  screen.unmount();

  history.replaceState(null, "", link("a=5&u=8"));
  render(TeacherAssignmentDetail);
  expect(location.pathname).toBe("/login");
  expect(get(userStore)).toEqual({});
});

test("an unknown assignment leads back", async () => {
  render(TeacherAssignmentDetail);
  await (await server.next("teacher/assignment/details")).reply([]);
  await page.getByRole("button", { name: "Back to Assignments" }).click();
  expect(location.pathname).toBe("/teacher/dashboard");
});

test("where nothing is marked, a phone names a learner's place in the one list of all", async () => {
  await page.viewport(360, 700);
  render(TeacherAssignmentDetail);
  const ungraded = { ...assignment, assignment_type: 1 };
  await (await server.next("teacher/assignment/details")).reply([ungraded]);
  const students = [student(7, "Zarmina", NEW), student(8, "Yusuf", SUBMITTED)];
  await (await server.next("teacher/assignment/users")).reply(students);
  await expect.element(page.getByRole("button", { name: "Yusuf · 2 of 2" })).toBeVisible();
});

test("on a phone the marks for the work that was just read are typed after one press", async () => {
  await page.viewport(360, 700);
  routerStore.set({ assignment_id: 5, user_id: 15 });
  await open(...Array.from({ length: 20 }, (_, id) => student(id, `Learner ${id}`, SUBMITTED)));
  await page.getByRole("button", { name: "Learner 15 · 16 of 20" }).click();
  await expect.element(marksOf("Learner 15")).toHaveFocus();
  await expect.element(marksOf("Learner 15")).toBeInViewport();
  await userEvent.keyboard("7{Enter}");
  expect((await score()).params).toMatchObject({ user_id: 15, score: 7 });
});

test("marks belong to their learner, and are there before the work is returned", async () => {
  await open(student(7, "Zarmina", SUBMITTED), student(8, "Yusuf", SUBMITTED));
  await marksOf("Zarmina").fill("5.");
  await marksOf("Yusuf").click();
  await expect.element(marksOf("Zarmina")).toHaveValue("");
  await marksOf("Yusuf").fill("12");
  await marksOf("Zarmina").fill("7.5");
  await marksOf("Yusuf").click();

  const [yusuf, zarmina] = [await score(), await score()];
  expect(yusuf.params).toMatchObject({ user_id: 8, score: 10 });
  expect(zarmina.params).toMatchObject({ user_id: 7, score: 7.5 });
  await zarmina.reply(null, -1);
  await yusuf.reply(null);
  const unsaved = page.getByRole("img", { name: "Not saved yet" });
  await expect.element(unsaved).toBeVisible();
  await expect.element(page.getByText("Draft")).toBeVisible();

  await page.getByRole("button", { name: "Zarmina" }).click();
  await page.getByRole("button", { name: "Return Assignment" }).click();
  await confirm();
  await (await score()).reply(null, -1);
  // Marks that the server refuses are not given back.
  expect(server.waiting()).not.toContain("teacher/assignment/status");
  await confirm();
  const again = await score();
  expect(again.params).toMatchObject({ user_id: 7, score: 7.5 });
  expect(server.waiting()).not.toContain("teacher/assignment/status");
  await again.reply(null);
  expect((await returned()).params).toMatchObject({ user_ids: "7", assignment_status: COMPLETED });
  expect(unsaved.elements()).toEqual([]);
});

test("marks that are corrected before the first reply reach the school last", async () => {
  await open(student(7, "Zarmina", SUBMITTED));
  for (const marks of ["5", "8"]) {
    await marksOf("Zarmina").fill(marks);
    await page.getByPlaceholder("Search Student").click();
  }
  const first = await score();
  expect(first.params.score).toBe(5);
  expect(server.waiting()).not.toContain("teacher/assignment/score");
  await first.reply(null);
  expect((await score()).params.score).toBe(8);
  // The page may be closed by now.
  expect(get(gradingDrafts)["2 5 7"]?.marks?.given).toBe(8);
});

test("everybody who is ticked gets the work back, and a refusal keeps the ticks", async () => {
  const students = [
    student(6, "Nasim", NEW, { earned_score: 0 }),
    student(7, "Zarmina", SUBMITTED, { earned_score: 9 }),
    student(8, "Yusuf", COMPLETED, { earned_score: 8 }),
    student(9, "Laila", SUBMITTED, { earned_score: 7 }),
  ];
  await open(...students);
  const box = (name: string) => page.getByRole("checkbox", { name });
  const returnAll = page.getByRole("button", { name: "Return all" });
  await box("Zarmina").click();
  await expect.element(returnAll).toHaveAttribute("aria-disabled");
  for (const name of ["Nasim", "Yusuf"]) await box(name).click();
  await returnAll.click();
  await expect.element(page.getByText("Returned unsubmitted assignment?")).toBeVisible();
  await confirm();
  await confirm();
  const refused = await returned();
  expect(refused.params.user_ids).toBe("7,8,6");
  expect(page.getByText("Assignment returned for all").elements()).toEqual([]);
  await refused.reply(null, -1);
  await expect.element(box("Zarmina")).toBeChecked();

  await confirm();
  await (await returned()).reply(null);
  await expect.element(page.getByText("Assignment returned for all").first()).toBeVisible();
  await expect.element(box("Zarmina")).not.toBeChecked();
  expect(page.getByRole("dialog").elements()).toEqual([]);
});

test("a second remark changes the first, and goes to whom it was written", async () => {
  await open(student(7, "Zarmina", SUBMITTED), student(8, "Yusuf", SUBMITTED));
  await (await server.next("assignment/posts")).reply([]);
  const feedback = page.getByPlaceholder("Add a feedback here...");
  await feedback.fill("Good");
  await page.getByPlaceholder("Search Student").click();
  await feedback.fill("Very good");
  await page.getByRole("button", { name: "Yusuf" }).click();
  await expect.element(feedback).toHaveValue("");

  const first = await server.next("assignment/post");
  expect(first.params).toMatchObject({ receiver_id: 7, text: "Good", is_remark: 1 });
  await first.reply(null);
  const posts = [await server.next("assignment/posts"), await server.next("assignment/posts")];
  expect(posts.map(({ params }) => params.receiver_id)).toEqual([8, 7]);
  await posts[1].reply([remark(7, "Good")]);
  const second = await server.next("assignment/post/update");
  expect(second.params).toMatchObject({ post_id: 70, text: "Very good" });
});

test("a saved remark is there again, and a new text keeps its files", async () => {
  await open(student(7, "Zarmina", SUBMITTED));
  const address = "https://files.test/plan.pdf";
  await (await server.next("assignment/posts")).reply([remark(7, "Good", `["${address}"]`)]);
  const feedback = page.getByPlaceholder("Add a feedback here...");
  await expect.element(feedback).toHaveValue("Good");
  await feedback.fill("");
  await page.getByPlaceholder("Search Student").click();
  await expect.element(feedback).toHaveValue("Good");
  await feedback.fill("Very good");
  await page.getByPlaceholder("Search Student").click();
  const { params } = await server.next("assignment/post/update");
  expect(params).toMatchObject({ post_id: 70, text: "Very good", attachments: [address] });
});

test("work waits for the files of its remark, also when others are looked at meanwhile", async () => {
  await open(student(7, "Zarmina", SUBMITTED), student(8, "Yusuf", SUBMITTED));
  await (await server.next("assignment/posts")).reply([]);
  const chooser = document.querySelector(".sattachmenteditor [type=file]")!;
  const files = ["a.pdf", "b.pdf"].map(
    (name) => new File(["a"], name, { type: "application/pdf" }),
  );
  await userEvent.upload(chooser, files);
  const uploads = [await server.next("file/upload"), await server.next("file/upload")];
  await uploads[0].reply({ file_path: "/files/a.pdf" });
  const giveBack = page.getByRole("button", { name: "Return Assignment" });
  await page.getByRole("button", { name: "Yusuf" }).click();
  await expect.element(giveBack).not.toHaveAttribute("aria-disabled");
  await page.getByRole("button", { name: "Zarmina" }).click();
  await expect.element(giveBack).toHaveAttribute("aria-disabled");
  await uploads[1].reply({ file_path: "/files/b.pdf" });
  await expect.element(giveBack).not.toHaveAttribute("aria-disabled");
  await expect.element(page.getByRole("link", { name: "b.pdf" })).toBeVisible();
});

test("what the school has not heard of outlives the page, unless others have marked since", async () => {
  const feedback = page.getByPlaceholder("Add a feedback here...");
  const comment = page.getByPlaceholder("Post a comment...");
  const learners = [student(7, "Zarmina", SUBMITTED), student(8, "Yusuf", SUBMITTED)];
  const { unmount } = await open(...learners);
  await (await server.next("assignment/posts")).reply([]);
  // Whoever is being marked is shown soon after.
  for (const [name, marks] of Object.entries({ Yusuf: "6", Zarmina: "4.5" })) {
    await marksOf(name).fill(marks);
    await (await server.next("assignment/posts")).reply([]);
  }
  await feedback.fill("Good");
  await comment.fill("See you");
  await score();
  await score();
  unmount();

  await open(learners[0], { ...learners[1], earned_score: 9 });
  await expect.element(marksOf("Yusuf")).toHaveValue("9");
  await expect.element(marksOf("Zarmina")).toHaveValue("4.5");
  await expect.element(feedback).toHaveValue("Good");
  await expect.element(comment).toHaveValue("See you");
  const sent = await score();
  expect(sent.params).toMatchObject({ user_id: 7, score: 4.5 });
  await sent.reply(null);
  const posts = [await server.next("assignment/posts"), await server.next("assignment/posts")];
  await posts[1].reply([]);
  const written = await server.next("assignment/post");
  expect(written.params).toMatchObject({ receiver_id: 7, text: "Good", is_remark: 1 });
  await written.reply(null);
  expect(get(gradingDrafts)).toEqual({ "2 5 7": { comment: "See you" } });
});

test("a remark on returned work that found no line goes out when the work is opened again", async () => {
  gradingDrafts.set({ "2 5 7": { remark: "Very good" } });
  await open(student(7, "Zarmina", COMPLETED, { earned_score: 8 }));
  const posts = [await server.next("assignment/posts"), await server.next("assignment/posts")];
  for (const { reply } of posts) await reply([remark(7, "Good")]);
  const { params } = await server.next("assignment/post/update");
  expect(params).toMatchObject({ post_id: 70, text: "Very good" });
});

test("marks that were corrected outlive the page, also where the first ones arrived", async () => {
  const { unmount } = await open(student(7, "Zarmina", SUBMITTED));
  for (const marks of ["5", "8"]) {
    await marksOf("Zarmina").fill(marks);
    await page.getByPlaceholder("Search Student").click();
    await (await score()).fail();
  }
  dispatchEvent(new Event("online"));
  const again = await score();
  expect(again.params.score).toBe(8);
  await again.fail();
  unmount();
  await open(student(7, "Zarmina", SUBMITTED, { earned_score: 5 }));
  await expect.element(marksOf("Zarmina")).toHaveValue("8");
  expect((await score()).params.score).toBe(8);
});

test("a comment whose reply was lost is there again only if it did not arrive", async () => {
  await open(student(7, "Zarmina", SUBMITTED));
  const comment = page.getByPlaceholder("Post a comment...");
  const posts = async (...rows: unknown[]) => (await server.next("assignment/posts")).reply(rows);
  await posts();
  await comment.fill("See you");
  await page.getByRole("button", { name: "Post comment" }).click();
  await (await server.next("assignment/post")).fail();
  await posts();
  await expect.element(comment).toHaveValue("See you");

  // It was slow.
  await page.getByRole("button", { name: "Post comment" }).click();
  const posted = { ...remark(7, "See you"), is_remark: 0 };
  await posts(posted);
  await posts(posted);
  await expect.element(comment).toHaveValue("");
  expect(server.waiting()).not.toContain("assignment/post");
});
