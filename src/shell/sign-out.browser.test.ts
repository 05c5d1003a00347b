import { get } from "svelte/store";
import { afterEach, beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-svelte";
import { EnumDownloadStatus } from "../core/enums";
import { letDeviceAnswer } from "../core/server/answering.fixture";
import {
  chooseLanguage,
  LanguageEnum,
  LanguageStore,
  temporaryLanguageStore,
} from "../core/language";
import { clickerAttendance, downloadsStore, postStore, setUserStore } from "../core/stores";
import DownloadRunningDialog from "./DownloadRunningDialog.svelte";
import { signOut } from "./sign-out";

const address = location.href;
const [english, pashto] = LanguageEnum;

beforeEach(() => {
  setUserStore({ user_id: 7, active_role: "learner", auth_token: "known" });
  postStore.set({ postIntervals: [{ id: 1, postDate: "2026-05-01" }] });
  clickerAttendance.set([{ class_id: 1, value: [], expiry: 0 }]);
});

afterEach(async () => {
  history.replaceState(null, "", address);
  letDeviceAnswer(false);
  downloadsStore.set([]);
  await chooseLanguage(english);
});

test("the session goes; the device keeps its settings and the language chosen by hand", async () => {
  await chooseLanguage(pashto);
  const byHand = get(temporaryLanguageStore);
  LanguageStore.set({ currentSystemLanguage: "english", currentSystemLanguageValue: 0 });
  signOut({ forgetsClickers: true });
  expect(location.pathname).toBe("/login");
  expect(JSON.parse(localStorage.user)).toEqual({});
  expect(JSON.parse(localStorage.language)).toEqual(byHand);
  expect(JSON.parse(localStorage.post).postIntervals).toHaveLength(1);
  expect(JSON.parse(localStorage.clickerAttendance)).toEqual([]);
  expect(localStorage.router).toBeUndefined();
});

test("a running download is only left after a question, and waits", async () => {
  const screen = render(DownloadRunningDialog);
  const { IN_PROGRESS, PAUSE } = EnumDownloadStatus;
  letDeviceAnswer(true);
  downloadsStore.set([{ id: 5, status: IN_PROGRESS, courses: [] }]);

  signOut();
  await expect.element(screen.getByRole("dialog")).toBeVisible();
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  expect(location.href).toBe(address);

  signOut();
  await screen.getByRole("button", { name: "Logout" }).click();
  expect(location.pathname).toBe("/login");
  expect(get(downloadsStore)).toMatchObject([{ id: 5, status: PAUSE }]);
});
