import { get } from "svelte/store";
import { afterEach, expect, test } from "vitest";
import { getPersistedFilter, persistFilter } from "../filters";
import { chooseLanguage, LanguageEnum, LanguageStore, workInEnglish } from "../language";
import { linkCode } from "./link-code";
import { logoutUser, refuseForeignLink, reloadPage, returnToSignIn } from "./session";
import { gateway } from "../server/gateway-state";
import {
  commonStore,
  emailStore,
  rememberstore,
  routerStore,
  setUserStore,
  temporaryUserStore,
  unsentProgress,
  userStore,
} from "../stores";

const address = location.href;
afterEach(() => history.replaceState(null, "", address));

test("a session that ends is over, and the device keeps what is not the session's", () => {
  const language = { currentSystemLanguage: "dari", currentSystemLanguageValue: 2 };
  const remembered = { is_remember: true, email: "learner@school.test" };
  userStore.set({ user_id: 7, auth_token: "theirs" });
  commonStore.set({ searchString: "theirs" });
  persistFilter({ grade: "5" }, "classes");
  emailStore.set({ emailURLCode: "code" });
  LanguageStore.set(language);
  rememberstore.set(remembered);

  expect(refuseForeignLink({ u: "7" })).toBe(false);
  expect(refuseForeignLink({ u: "8" })).toBe(true);
  expect(location.pathname).toBe("/login");
  expect(get(userStore)).toEqual({});
  expect(localStorage.common).toBeUndefined();
  expect(getPersistedFilter("classes")).toBe("");
  expect(JSON.parse(localStorage.language)).toEqual(language);
  expect(JSON.parse(localStorage.rememberstore)).toEqual(remembered);
  expect(JSON.parse(sessionStorage.email)).toEqual({ emailURLCode: "code" });
});

test("a principal whose session the server ends leaves the device its language", async () => {
  await chooseLanguage(LanguageEnum[2]);
  await workInEnglish();
  returnToSignIn();
  await expect.poll(() => get(LanguageStore).currentSystemLanguage).toBe("dari");
});

test("who signs in over another session has the own rights, and nothing of the other's work", () => {
  userStore.set({ user_id: 7, auth_token: "theirs" });
  temporaryUserStore.set({ auth_token: "of a link", active_role: "campusadmin" });
  routerStore.set({ class_id: 5 });
  persistFilter({ grade: "5" }, "classes");
  setUserStore({ user_id: 8, auth_token: "own" });
  expect(gateway.header.Authorization).toBe("Bearer own");
  expect([get(routerStore), getPersistedFilter("classes")]).toEqual([{}, ""]);

  routerStore.set({ class_id: 6 });
  setUserStore({ user_id: "8", auth_token: "renewed" });
  expect(get(routerStore)).toEqual({ class_id: 6 });
});

test("a sign-out keeps what the school has not heard, from other windows too", () => {
  const report = { id: "a", user_id: "7", name: "set_module_status", fields: {} };
  const reports = [report, { ...report, id: "b" }];
  const drafts = { "7 1": { text: "typed beside", attachments: [] } };
  unsentProgress.set([report]);
  // Another window has written since.
  localStorage.progress = JSON.stringify(reports);
  localStorage.assignment_drafts = JSON.stringify(drafts);
  logoutUser();
  expect(JSON.parse(localStorage.progress)).toEqual(reports);
  expect(JSON.parse(localStorage.assignment_drafts)).toEqual(drafts);
  expect(get(unsentProgress)).toEqual(reports);
});

test("a page that is made anew keeps its whole address, and what it was opened with", async () => {
  history.replaceState({ change_code: "1234" }, "", "/unsubscribe?code=x");
  reloadPage();
  expect(location.pathname).toBe("/refresh");
  await expect.poll(() => location.pathname + location.search).toBe("/unsubscribe?code=x");
  expect(linkCode()).toBe("1234");
});
