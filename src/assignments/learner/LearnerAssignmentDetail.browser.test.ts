import { get } from "svelte/store";
import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page, userEvent } from "vitest/browser";
import { holdReplies } from "../../core/server/replies.fixture";
import { assignmentDrafts, routerStore, updateRouterStore, userStore } from "../../core/stores";
import { lzStringEncrypt } from "../../core/values/compact-values";
import LearnerAssignmentDetail from "./LearnerAssignmentDetail.svelte";

const HERE = "/learner/assignments/detail";
const TEACHER = 2;
const LEARNER = 7;

const assignment = (fields = {}) => ({
  assignment_id: 5,
  id: 5,
  author_id: TEACHER,
  user_id: LEARNER,
  assignment_title: "Essay",
  assignment_type: 2,
  assignment_status: 0,
  due_date: "2999-01-01T00:00:00",
  assignment_json_data: JSON.stringify([{ content_type: "DOCUMENT", title: "Notes" }]),
  ...fields,
});

let ids = 0;
const post = (text: string, fields = {}) => ({
  id: ++ids,
  sender_id: LEARNER,
  receiver_id: TEACHER,
  full_name: "Zarmina",
  text,
  attachments: "[]",
  posted_on: "2026-05-10T08:00:00",
  is_submission: 0,
  is_remark: 0,
  ...fields,
});

let server: ReturnType<typeof holdReplies>;

beforeEach(() => {
  server = holdReplies();
  history.replaceState(null, "", HERE);
  userStore.set({ user_id: LEARNER, active_role: "learner", auth_token: "T" });
  routerStore.set({ assignment_id: 5, back_url: "/learner/dashboard" });
  assignmentDrafts.set({});
});

/** Answers the page's next two requests. */
async function give(record: object, posts: object[] = []) {
  await (await server.next("learner/assignments/details")).reply([record]);
  await (await server.next("assignment/posts")).reply(posts);
}

const comment = () => page.getByPlaceholder("Post a comment...");
const texts = () =>
  [...document.querySelectorAll(".sthread li > p")].map((element) => element.textContent);

test("an e-mail's link opens its assignment, and that of somebody else ends the session", async () => {
  const link = (query: string) => `${HERE}?code=${encodeURIComponent(lzStringEncrypt(query))}`;
  history.replaceState(null, "", link(`a=12&u=${LEARNER}`));
  const screen = render(LearnerAssignmentDetail);
  const asked = await server.next("learner/assignments/details");
  expect(asked.params.assignment_id).toBe(12);
  await expect.element(page.getByRole("link", { name: "Back to Assignments" })).toBeVisible();
  // Without the code: another assignment may be opened here, and the page may be made anew.
  expect(location.search).toBe("");
  screen.unmount();

  history.replaceState(null, "", link("a=12&u=8"));
  render(LearnerAssignmentDetail);
  expect(location.pathname).toBe("/login");
  expect(get(userStore)).toEqual({});
  expect(server.waiting()).toEqual([]);
});

test("an unknown assignment leads back", async () => {
  render(LearnerAssignmentDetail);
  await (await server.next("learner/assignments/details")).reply([]);
  await page.getByRole("button", { name: "Back to Assignments" }).click();
  expect(location.pathname).toBe("/learner/dashboard");
});

test("the latest submission comes first, and nothing of a classmate", async () => {
  render(LearnerAssignmentDetail);
  const submission = (text: string, posted_on: string, fields = {}) =>
    post(text, { is_submission: 1, posted_on, ...fields });
  await give(assignment(), [
    post("first question"),
    submission("old work", "2026-05-09T08:00:00"),
    submission("new work", "2026-05-10T08:00:00"),
    submission("a classmate's", "2026-05-11T08:00:00", { sender_id: 8 }),
    post("an answer", { sender_id: TEACHER, receiver_id: LEARNER }),
    post("to a classmate", { sender_id: TEACHER, receiver_id: 8 }),
  ]);
  await expect.poll(texts).toEqual(["new work", "first question", "an answer"]);
  await expect.element(page.getByRole("button", { name: "More" })).toBeVisible();

  await page.getByRole("button", { name: "More" }).click();
  await page.getByRole("button", { name: "Delete comment" }).click();
  await page.getByRole("button", { name: "Delete", exact: true }).click();
  await (await server.next("assignment/post/delete")).reply(null);
  await expect.poll(texts).toEqual(["new work", "an answer"]);
});

test("what is typed outlives a new load, a refusal and the page, and is sent once", async () => {
  const screen = render(LearnerAssignmentDetail);
  await give(assignment());
  await comment().fill("My question");
  updateRouterStore({ isShowResumePopup: false });
  await give(assignment());
  await expect.element(comment()).toHaveValue("My question");

  const send = page.getByRole("button", { name: "Post Comment" });
  await send.dblClick();
  const refused = await server.next("assignment/post");
  expect(refused.params).toMatchObject({ text: "My question", is_submission: 0, receiver_id: 2 });
  expect(server.waiting()).toEqual([]);
  await refused.reply(null, -1);
  await expect.element(comment()).toHaveValue("My question");
  screen.unmount();

  render(LearnerAssignmentDetail);
  await give(assignment());
  await send.click();
  const accepted = await server.next("assignment/post");
  await comment().fill("My question is long");
  await accepted.reply(null);
  await (await server.next("assignment/posts")).reply([post("My question")]);
  await expect.element(comment()).toHaveValue("My question is long");
});

test("work waits to be handed in until all of its files are there", async () => {
  const { unmount } = render(LearnerAssignmentDetail);
  await give(assignment());
  const submit = page.getByRole("button", { name: "Submit Assignment" });
  const files = ["one.png", "two.png"].map((name) => new File(["a"], name, { type: "image/png" }));
  await userEvent.upload(document.querySelector("[type=file]")!, files);
  const uploads = [await server.next("file/upload"), await server.next("file/upload")];
  await uploads[1].reply({ file_path: "/files/two.png" });
  await expect.element(page.getByRole("link", { name: "two.png" })).toBeVisible();
  await expect.element(submit).toBeDisabled();

  unmount();
  render(LearnerAssignmentDetail);
  await give(assignment());
  await expect.element(submit).toBeDisabled();
  await uploads[0].reply({ file_path: "/files/one.png" });
  await expect.element(submit).toBeEnabled();
  await expect.element(page.getByRole("link", { name: "one.png" })).toBeVisible();
});

test("work that reached the server without a reply is no draft any more", async () => {
  assignmentDrafts.set({
    [`${LEARNER} 5`]: {
      text: "Done",
      attachments: [{ type: "link", url: "https://a.test/b", title: "b" }],
    },
  });
  const before = post("Done", { is_submission: 1, attachments: '["https://a.test/b"]' });
  const screen = render(LearnerAssignmentDetail);
  await give(assignment({ assignment_status: 1 }), [before]);
  await expect.element(comment()).toHaveValue("Done");
  await page.getByRole("button", { name: "Re Submit Assignment" }).click();
  await page.getByRole("button", { name: "Submit", exact: true }).click();
  const lost = await server.next("assignment/post");
  expect(lost.params).toMatchObject({ is_submission: 1, attachments: ["https://a.test/b"] });
  screen.unmount();

  const again = render(LearnerAssignmentDetail);
  await give(assignment({ assignment_status: 1 }), [before]);
  await expect.element(comment()).toHaveValue("Done");
  again.unmount();

  render(LearnerAssignmentDetail);
  // It has arrived since the page asked for the assignment.
  await give(assignment(), [before, { ...before, id: 99 }]);
  await expect.element(comment()).toHaveValue("");
  await expect.element(page.getByRole("button", { name: "Re Submit Assignment" })).toBeVisible();
  expect(get(assignmentDrafts)).toEqual({});
});

test("after the deadline nothing is played or handed in", async () => {
  render(LearnerAssignmentDetail);
  await give(assignment({ due_date: "2020-01-01T00:00:00" }));
  await expect.element(page.getByText(/deadline .* has passed/)).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Notes" })).toBeDisabled();
  expect(page.getByRole("button", { name: "Submit Assignment" }).elements()).toEqual([]);
});
