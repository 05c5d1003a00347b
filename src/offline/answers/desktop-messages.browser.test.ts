/*
 * Checks how a desktop reacts outside of any page: when it starts to answer from local data, and
 * what it does with messages from its shell. The host is replaced by one with a classroom or a
 * shell, and the effects are read from a store, from messages posted to the parent window and from
 * the toasts in the document.
 */
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { host, type ShellMessage, useHost } from "../../core/host/host";
import { isAnsweredHere } from "../../core/server/offline";
import { handleClickerMessages, handleOfflineMode } from "./desktop-messages";
import { openSchool } from "./school.fixture";

let database: Awaited<ReturnType<typeof openSchool>>;
beforeEach(async () => void (database = await openSchool()));

test("a classroom's browser works offline when the server has users", async () => {
  // Without a classroom in the host the call changes nothing, even though the school has users.
  await handleOfflineMode();
  expect(get(isAnsweredHere)).toBe(false);
  useHost({ ...host, classroom: { checkDate: vi.fn(), tryClickerConnection: vi.fn() } });
  await handleOfflineMode();
  expect(get(isAnsweredHere)).toBe(true);
  database.exec("DELETE FROM users");
  await handleOfflineMode();
  expect(get(isAnsweredHere)).toBe(false);
});

test("the shell's clickers are heard, and its updates told once", async () => {
  // The fake shell hands its listener to `tell`, through which the test then speaks as the shell.
  let tell!: (message: ShellMessage) => void;
  const shell = { send: vi.fn(), listen: (hear: typeof tell) => ((tell = hear), () => {}) };
  useHost({ ...host, shell });
  handleClickerMessages();
  const event = (name: string, payload: object) => tell({ name, data: JSON.stringify(payload) });

  const post = vi.spyOn(parent, "postMessage").mockImplementation(() => {});
  event("clicker-device-clicked", { clicker_id: 17, option: "E" });
  expect(JSON.parse(post.mock.lastCall![0])).toEqual({
    message: "student-clicker-submission",
    data: { clicker_id: 17, option: "E" },
  });
  post.mockRestore();

  const toast = (text: string) => expect.element(document.body).toHaveTextContent(text);
  event("clicker-basestation-event", { connected: false });
  await toast("A clicker device has been disconnected.");
  vi.spyOn(console, "error").mockImplementation(() => {});
  // An error ends the handling before `is_downloaded` is looked at, so no toast follows and no
  // text is marked as told.
  event("qm-app-update", { error: "lost", is_downloaded: true });
  event("qm-app-update", { is_downloaded: false });
  await toast("An application update is available.");
  event("clicker-basestation-event", { connected: true });
  event("qm-app-update", { is_downloaded: false });
  // Longer than the 800 ms by which update toasts are delayed, so a repeated one would have
  // appeared by now.
  await new Promise((resolve) => setTimeout(resolve, 1000));
  await toast("A clicker device has been connected.");
});
