import { beforeEach, expect, test, vi } from "vitest";
import { userStore } from "../stores";
import { showToast, withdrawFault } from "../toast";
import { Untold } from "./ask";
import { holdReplies } from "./replies.fixture";
import { isSending, send } from "./send.svelte";

vi.mock("../toast", () => ({ showToast: vi.fn(), withdrawFault: vi.fn() }));

let server: ReturnType<typeof holdReplies>;
beforeEach(() => {
  server = holdReplies();
  vi.mocked(showToast).mockClear();
  vi.spyOn(console, "warn").mockImplementation(() => {});
});

const PATH = "streams/comments/create";
const comment = { post_id: 1, text: "Thanks", class_id: 5 };
/** Whether each thing that was told is a success. */
const told = () => vi.mocked(showToast).mock.calls.map(([, isSuccess]) => isSuccess === true);

test("a second press joins the first, and another person's is a deed of its own", async () => {
  const presses = [send("comment_on_post", comment), send("comment_on_post", { ...comment })];
  const first = await server.next(PATH);
  userStore.set({ user_id: 2 });
  const other = send("comment_on_post", comment);
  expect(isSending("comment_on_post")).toBe(true);
  await first.reply({ comment_id: 7 });
  await (await server.next(PATH)).reply({ comment_id: 8 });
  expect((await Promise.all(presses)).map((reply) => reply?.data)).toEqual([
    { comment_id: 7 },
    { comment_id: 7 },
  ]);
  expect((await other)?.data).toEqual({ comment_id: 8 });
  expect(server.waiting()).toEqual([]);
  expect(isSending("comment_on_post")).toBe(false);
});

test("what has arrived though its reply was lost is done, and is not sent again", async () => {
  const find = vi.fn().mockResolvedValue({ comment_id: 7 });
  const sent = send("comment_on_post", comment, { find, done: "comment_deleted" });
  await (await server.next(PATH)).fail();
  expect((await sent)?.data).toEqual({ comment_id: 7 });
  expect(told()).toEqual([true]);

  // Nobody can tell at first.
  find.mockRejectedValueOnce(new Error("lost"));
  const lost = send("comment_on_post", comment, { find });
  await (await server.next(PATH)).fail();
  expect(await lost).toBeUndefined();
  expect(told()).toEqual([true, false]);
  // The page has got it since, and would take it for one that was there before.
  const again = send("comment_on_post", comment, { find: async () => undefined });
  expect((await again)?.data).toEqual({ comment_id: 7 });
  expect(server.waiting()).toEqual([]);

  // Nobody will ever.
  find.mockRejectedValue(new Untold());
  const untold = send("comment_on_post", comment, { find });
  await (await server.next(PATH)).fail();
  expect(await untold).toBeUndefined();
  const sentAgain = send("comment_on_post", comment, { find });
  await (await server.next(PATH)).reply({}, -1);
  expect(await sentAgain).toBeUndefined();
  expect(told()).toEqual([true, false, false, false]);
});

test("what did not arrive goes out with the next press; a refusal is told, and ends it", async () => {
  const find = vi.fn().mockResolvedValue(undefined);
  const lost = send("comment_on_post", comment, { find });
  await (await server.next(PATH)).fail();
  expect(await lost).toBeUndefined();
  const again = send("comment_on_post", comment, { find });
  await (await server.next(PATH)).reply({}, -1);
  expect(await again).toBeUndefined();
  expect(told()).toEqual([false, false]);

  find.mockClear();
  vi.mocked(withdrawFault).mockClear();
  const third = send("comment_on_post", comment, { find });
  await (await server.next(PATH)).reply({ comment_id: 9 });
  expect((await third)?.data).toEqual({ comment_id: 9 });
  expect(find).not.toHaveBeenCalled();
  // What went wrong before would lie over what comes now.
  expect(withdrawFault).toHaveBeenCalledOnce();
});

test("a change waits for the one before it, whatever becomes of that: the last one has to stay", async () => {
  const change = (text: string) =>
    send("update_post_comments", { comment_id: 1, text }, { changes: 1 });
  const changes = [change("Thank you"), change("Thanks"), change("Thanks")];
  const first = await server.next("streams/comments/update");
  expect(server.waiting()).toEqual([]);
  await first.fail();
  const last = await server.next("streams/comments/update");
  expect(last.params.text).toBe("Thanks");
  await last.reply({});
  expect((await Promise.all(changes)).map(Boolean)).toEqual([false, true, true]);
  expect(server.waiting()).toEqual([]);
});

test("on a slow line the next press looks for as long as that takes", async () => {
  const find = () => new Promise<boolean>((resolve) => setTimeout(resolve, 6000, true));
  const lost = send("comment_on_post", comment, { find });
  const call = await server.next(PATH);
  vi.useFakeTimers();
  void call.fail();
  await vi.advanceTimersByTimeAsync(5500);
  expect(await lost).toBeUndefined();
  const again = send("comment_on_post", comment, { find });
  await vi.advanceTimersByTimeAsync(6000);
  expect(await again).toBeDefined();
  expect(server.waiting()).toEqual([]);
  vi.useRealTimers();
});

test("of something new, a namesake that was there before is not what was sent", async () => {
  const rows = [{ comment_id: 7 }];
  const alike = vi.fn(() => Promise.resolve([...rows]));
  const lost = send("comment_on_post", comment, { alike });
  await (await server.next(PATH)).fail();
  expect(await lost).toBeUndefined();
  const again = send("comment_on_post", comment, { alike });
  const call = await server.next(PATH);
  rows.unshift({ comment_id: 8 });
  await call.fail();
  expect((await again)?.data).toEqual({ comment_id: 8 });

  // A server that doesn't say who is there may take somebody new all the same.
  alike.mockRejectedValueOnce(new Untold());
  const unseen = send("comment_on_post", comment, { alike });
  await (await server.next(PATH)).reply({ comment_id: 9 });
  expect((await unseen)?.data).toEqual({ comment_id: 9 });

  // Without knowing who is there nobody could tell afterwards.
  alike.mockRejectedValueOnce(new Error("lost"));
  expect(await send("comment_on_post", comment, { alike })).toBeUndefined();
  expect(told()).toEqual([false, false]);
  expect(server.waiting()).toEqual([]);
});

test("what still waits when its author signs out never goes out in the next person's name", async () => {
  let answer: (rows: { comment_id: number }[]) => void = () => {};
  const alike = () => new Promise<{ comment_id: number }[]>((resolve) => (answer = resolve));
  const sent = send("comment_on_post", comment, { alike });
  userStore.set({ user_id: 3 });
  answer([]);
  expect(await sent).toBeUndefined();
  expect(server.waiting()).toEqual([]);
  expect(told()).toEqual([]);
});
