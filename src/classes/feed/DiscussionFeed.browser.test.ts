import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-svelte";
import { holdReplies } from "../../core/server/replies.fixture";
import { logoutUser } from "../../core/session/session";
import { commonStore, drafts, postStore, routerStore, userStore } from "../../core/stores";
import { configStore } from "../../core/tenant";
import DiscussionFeed from "./DiscussionFeed.svelte";
import type { CommentRecord, PostRecord } from "./posts";

const comment = (id: number): CommentRecord => ({
  id,
  post_id: 1,
  text: `Comment ${id}`,
  created_on: "2026-05-01T08:00:00",
  author_id: 9,
  author_full_name: "Idris",
});

const post = (post_id: number, fields: Partial<PostRecord> = {}): PostRecord => ({
  post_id,
  author_id: 9,
  author_full_name: "Idris",
  post_created_on: "2026-05-01T08:00:00",
  post_text: `Post ${post_id}`,
  is_pinned: 0,
  is_liked: 0,
  total_likes: 0,
  total_comments: 0,
  attachments: null,
  comments: null,
  ...fields,
});

let server: ReturnType<typeof holdReplies>;

beforeEach(() => {
  server = holdReplies();
  userStore.set({ active_role: "learner", user_id: 1, full_name: "Zarmina", auth_token: "T" });
  configStore.set({ config: [] });
  routerStore.set({ class_id: 501 });
  commonStore.set({});
  postStore.set({});
  drafts.set({});
});

async function openFeed(result: PostRecord[], total_pages = 1) {
  const screen = render(DiscussionFeed);
  await (await server.next("streams/posts")).reply({ result, total_pages });
  const texts = () =>
    [...screen.container.querySelectorAll("article > p")].map((text) => text.textContent?.trim());
  return { screen, texts };
}

test("pinned posts lead, and a post that moved to the next page is there once", async () => {
  const first = [1, 2, 3, 4, 5, 6].map((id) => post(id, { is_pinned: Number(id === 3) }));
  const { screen, texts } = await openFeed(first, 2);
  expect(texts()).toEqual(["Post 3", "Post 1", "Post 2", "Post 4", "Post 5"]);
  const more = screen.getByRole("button", { name: "Show more" });
  await more.click();
  expect(texts()).toHaveLength(6);
  await more.click();
  const next = await server.next("streams/posts");
  expect(next.params.page).toBe(2);
  await next.reply({ result: [post(6), post(7)], total_pages: 2 });
  expect(texts()).toEqual([3, 1, 2, 4, 5, 6, 7].map((id) => `Post ${id}`));
  expect(more.query()).toBeNull();
});

test("a refused post and a refused comment are still there to be sent again", async () => {
  const { screen, texts } = await openFeed([post(1)]);
  await screen.getByPlaceholder("Create a new post...").click();
  const dialog = screen.getByRole("dialog");
  const send = dialog.getByRole("button", { name: "Post", exact: true });
  await expect.element(send).toBeDisabled();
  await dialog.getByRole("textbox").fill("See <b>www.leaf.test/a</b>");
  await send.click();
  await expect.element(send).toBeDisabled();
  await (await server.next("streams/posts/create")).reply({}, -1);
  await expect.element(dialog.getByRole("textbox")).toHaveValue("See <b>www.leaf.test/a</b>");
  await send.click();
  const accepted = await server.next("streams/posts/create");
  expect(accepted.params).toMatchObject({ class_id: 501, attachments: [] });
  await accepted.reply({ post_id: 2 });
  expect(dialog.query()).toBeNull();
  expect(texts()).toEqual(["See <b>www.leaf.test/a</b>", "Post 1"]);
  await expect.element(screen.getByText("Zarmina")).toBeVisible();

  const field = screen.getByPlaceholder("Post a comment...").last();
  await expect.element(field).not.toHaveAttribute("readonly");
  await field.fill(" Thanks ");
  await userEvent.keyboard("{Enter}");
  await expect.element(field).toHaveValue("");
  await (await server.next("streams/comments/create")).reply({}, -1);
  await expect.element(field).toHaveValue(" Thanks ");
});

test("a half-written post outlives the session until its dialog is closed, and a comment until it is sent", async () => {
  const { screen } = await openFeed([post(1)]);
  await screen.getByPlaceholder("Post a comment...").fill("I will");
  const field = screen.getByRole("dialog").getByRole("textbox");
  await screen.getByPlaceholder("Create a new post...").click();
  await field.fill("Tomorrow we");
  const user = get(userStore);
  logoutUser();
  screen.unmount();

  userStore.set(user);
  routerStore.set({ class_id: 501 });
  const again = (await openFeed([post(1), post(2)])).screen;
  const comments = again.getByPlaceholder("Post a comment...");
  await expect.element(comments.first()).toHaveValue("I will");
  await expect.element(comments.last()).toHaveValue("");
  await comments.first().click();
  await userEvent.keyboard("{Enter}");
  await (await server.next("streams/comments/create")).reply({ comment_id: 9 });
  expect(Object.values(get(drafts))).not.toContain("I will");
  await again.getByPlaceholder("Create a new post...").click();
  await expect.element(field).toHaveValue("Tomorrow we");
  // This may only have been meant for the keyboard's suggestions.
  await userEvent.keyboard("{Escape}");
  await again.getByPlaceholder("Create a new post...").click();
  await expect.element(field).toHaveValue("Tomorrow we");
  await again.getByRole("dialog").getByRole("button", { name: "Close" }).click();
  await again.getByPlaceholder("Create a new post...").click();
  await expect.element(field).toHaveValue("");
});

test("a post whose reply was lost is written again only if it did not arrive", async () => {
  const { screen, texts } = await openFeed([post(1, { author_id: 1, post_text: "Hello" })]);
  await screen.getByPlaceholder("Create a new post...").click();
  const dialog = screen.getByRole("dialog");
  const send = dialog.getByRole("button", { name: "Post", exact: true });
  await dialog.getByRole("textbox").fill("Hello");
  const first = post(1, { author_id: 1, post_text: "Hello" });
  const second = { ...first, post_id: 2 };
  const look = async (...result: unknown[]) =>
    (await server.next("streams/posts")).reply({ result, total_pages: 1 });
  await send.click();
  await (await server.next("streams/posts/create")).fail();
  await look(first);
  await expect.element(dialog.getByRole("textbox")).toHaveValue("Hello");
  // The next press looks before it writes.
  await send.click();
  await look(first);
  await (await server.next("streams/posts/create")).fail();
  await look(second, first);
  await expect.poll(texts).toHaveLength(2);
  expect(dialog.query()).toBeNull();

  // The line comes back later, and learners write once a minute.
  postStore.set({});
  await screen.getByPlaceholder("Create a new post...").click();
  await dialog.getByRole("textbox").fill("Hello");
  await send.click();
  await (await server.next("streams/posts/create")).fail();
  await (await server.next("streams/posts")).fail();
  await send.click();
  await look({ ...first, post_id: 3 }, second, first);
  await expect.poll(texts).toHaveLength(3);
  expect(server.waiting()).not.toContain("streams/posts/create");
});

test("a comment that did not arrive is not taken for an older one with the same words", async () => {
  const known = [comment(3), comment(2)];
  const { screen } = await openFeed([
    post(1, { total_comments: 3, comments: JSON.stringify(known) }),
  ]);
  const field = screen.getByPlaceholder("Post a comment...").last();
  await field.fill("Thanks");
  await userEvent.keyboard("{Enter}");
  await (await server.next("streams/comments/create")).fail();
  const result = [...known, { ...comment(1), author_id: 1, text: "Thanks" }];
  await (await server.next("streams/comments")).reply({ result, total_pages: 1 });
  await expect.element(field).toHaveValue("Thanks");
});

test("what is typed while something is on its way is still there, whatever becomes of that", async () => {
  const { screen, texts } = await openFeed([post(1)]);
  await screen.getByPlaceholder("Create a new post...").click();
  const words = screen.getByRole("dialog").getByRole("textbox");
  await words.fill("First");
  await screen.getByRole("dialog").getByRole("button", { name: "Post", exact: true }).click();
  const written = await server.next("streams/posts/create");
  await words.fill("Second");
  await written.reply({ post_id: 2 });
  expect(texts()).toEqual(["First", "Post 1"]);
  await expect.element(words).toHaveValue("Second");
  await screen.getByRole("dialog").getByRole("button", { name: "Close" }).click();

  const field = screen.getByPlaceholder("Post a comment...").last();
  await field.fill("One");
  await userEvent.keyboard("{Enter}");
  await field.fill("Two");
  // The window may be about to close.
  const hidden = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  document.dispatchEvent(new Event("visibilitychange"));
  hidden.mockRestore();
  expect(Object.values(get(drafts))).toContain("One Two");
  await (await server.next("streams/comments/create")).reply({}, -1);
  await expect.element(field).toHaveValue("One Two");
});

test("all comments of a post come page by page", async () => {
  const held = JSON.stringify([comment(1), comment(2)]);
  const { screen } = await openFeed([post(1, { comments: held, total_comments: 4 }), post(2)]);
  await screen.getByRole("button", { name: "View 2 more comments" }).click();
  const result = [comment(1), comment(2), comment(3)];
  await (await server.next("streams/comments")).reply({ result, total_pages: 2 });
  await screen.getByRole("button", { name: "Show more" }).click();
  const next = await server.next("streams/comments");
  expect(next.params).toMatchObject({ post_id: 1, page: 2 });
  await next.reply({ result: [comment(3), comment(4)], total_pages: 2 });
  expect(screen.getByText(/^Comment \d$/).elements()).toHaveLength(4);
});

test("what a reload brought before its own reply is there once", async () => {
  const held = JSON.stringify([comment(1), comment(2)]);
  const { screen, texts } = await openFeed([post(1, { comments: held, total_comments: 3 })]);
  const field = screen.getByPlaceholder("Post a comment...");
  await expect.element(field).not.toHaveAttribute("readonly");
  await field.fill("Comment 4");
  await userEvent.keyboard("{Enter}");
  const written = await server.next("streams/comments/create");
  await screen.getByRole("button", { name: "View 1 more comments" }).click();
  const result = [comment(4), comment(1), comment(2), comment(3)];
  await (await server.next("streams/comments")).reply({ result, total_pages: 1 });
  await written.reply({ comment_id: 4 });
  expect(screen.getByText("Comment 4").elements()).toHaveLength(1);

  await screen.getByPlaceholder("Create a new post...").click();
  await screen.getByRole("dialog").getByRole("textbox").fill("Post 2");
  await screen.getByRole("dialog").getByRole("button", { name: "Post", exact: true }).click();
  const posted = await server.next("streams/posts/create");
  commonStore.set({ post_id: 2 });
  await (await server.next("streams/post/details")).reply({ result: post(2) });
  await posted.reply({ post_id: 2 });
  expect(texts()).toEqual(["Post 2"]);
});

test("a post that somebody came for stands alone; when it is gone, all others come", async () => {
  commonStore.set({ post_id: 8 });
  const screen = render(DiscussionFeed);
  await (await server.next("streams/post/details")).reply({ result: post(8) });
  await expect.element(screen.getByText("Post 8")).toBeVisible();
  commonStore.set({ post_id: 9 });
  await (await server.next("streams/post/details")).reply({ result: null });
  await screen.getByRole("dialog").getByRole("button", { name: "Close" }).click();
  await (await server.next("streams/posts")).reply({ result: [post(1)], total_pages: 1 });
  await expect.element(screen.getByText("Post 1")).toBeVisible();
});

test.each([
  ["the same class, which has then been seen", "501", undefined],
  ["another class, which is opened for it", 502, 8],
])("a feed that goes leaves a post of %s", async (_, class_id, post_id) => {
  const screen = render(DiscussionFeed);
  commonStore.set({ post_id: 8 });
  routerStore.set({ class_id });
  await server.next("streams/post/details");
  screen.unmount();
  expect(get(commonStore).post_id).toBe(post_id);
});

test("a learner's assignments beside the feed open by the id that learners know them by", async () => {
  await page.viewport(1200, 900);
  const { screen } = await openFeed([]);
  const work = (assignment_id: number) => ({
    assignment_id,
    title: `Work ${assignment_id}`,
    start_date: "2026-01-05 08:00:00",
  });
  await (await server.next("learner/assignments")).reply([work(4), work(5)]);
  await screen.getByRole("button", { name: "Work 5" }).click();
  expect(get(routerStore)).toMatchObject({ assignment_id: 5 });
});
