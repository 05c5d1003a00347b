import { get } from "svelte/store";
import { page } from "vitest/browser";
import { expect, test, vi } from "vitest";
import { byItself, callWebAPI } from "./api";
import { checkInternet } from "./connectivity";
import { API_SERVICE } from "./service";
import { saveWorkbook } from "./workbooks";
import { host } from "../host/host";
import { navigate } from "../router";
import { digestOf } from "../values/digest";
import { hasSessionEnded } from "../session/session";
import "../session/token-refresh";
import { userStore } from "../stores";

/** Spoils the next reply of an operation's path. */
const spoil = (path: string, status: string) => fetch(`/demo/next?path=${path}&status=${status}`);
const ask = (parameters = {}) =>
  callWebAPI("tenant_config", { domain_name: "", is_b2c_enabled: false, ...parameters });

const person = { user_id: 1, active_role: "learner", institution_id: 1 };

test("a failure covers no page to which somebody has gone on meanwhile", async () => {
  await spoil("tenant/config", "500");
  const late = ask();
  navigate("/learner/lesson/player");
  await expect(late).rejects.toThrow();
  await expect.element(page.getByText("The site can't be reached.")).toBeVisible();
  expect(page.getByText("Oops!").query()).toBeNull();
});

test("a failure is told once, and Retry sends the request that failed", async () => {
  await spoil("tenant/config", "500");
  await expect(ask({ mark: "failed" })).rejects.toThrow();
  await expect.element(page.getByText("The site can't be reached.")).toBeVisible();
  await expect.element(page.getByText("Oops!")).toBeVisible();

  await ask({ mark: "succeeded since" });
  const request = vi.spyOn(API_SERVICE, "request");
  await page.getByRole("button", { name: "Retry" }).click();
  expect(request.mock.calls[0][0].params.mark).toBe("failed");
  await expect.element(page.getByText("Oops!")).not.toBeInTheDocument();
  // By itself it would go later.
  await expect.poll(() => document.querySelector(".notyf__toast"), { timeout: 2000 }).toBeNull();
  request.mockRestore();
});

test("a connection that breaks off brings no reply", async () => {
  await spoil("tenant/config", "none");
  await expect(ask({ isMute: true })).rejects.toMatchObject({ status: undefined });
  await spoil("internet/check", "none");
  expect(await checkInternet()).toBe(false);
  expect(await checkInternet()).toBe(true);
});

async function signIn(name: string) {
  const username = `${name}@school.test`;
  const reply = await callWebAPI("loginMain", { username, password: digestOf("school-2026") });
  return reply.data;
}

/** The machine has slept for longer than the token is good. */
const sleep = async () => userStore.set({ ...(await signIn("teacher")), auth_token: "run out" });
const count = (api: string) =>
  vi.mocked(API_SERVICE.request).mock.calls.filter(([request]) => request.api === api).length;

test("whoever comes back after a long time goes on, though the first reply is lost", async () => {
  await sleep();
  vi.spyOn(API_SERVICE, "request");
  await spoil("token/refresh", "none");
  const calls = [callWebAPI("classes"), callWebAPI("notifications", { page: 1 })];
  const replies = await Promise.all(calls);
  expect(replies.map(({ error_code }) => error_code)).toEqual([0, 0]);
  expect(count("token/refresh"), "One renewal serves all.").toBe(2);
  expect(get(userStore).auth_token).not.toBe("run out");
});

test("a workbook comes, too, after a long time", async () => {
  await sleep();
  const save = vi.spyOn(host, "save").mockResolvedValue("");
  const tell = vi.fn();
  const fields = { institution_id: 1, class_id: 1, month: 12, year: 2026 };
  await saveWorkbook("class_attendance_summary", fields, "december.xls", tell);
  expect(save).toHaveBeenCalledWith(expect.any(Blob), "december.xls");
  expect(tell).toHaveBeenLastCalledWith(100);
});

test("an operation that refuses the new token, too, fails alone", async () => {
  await sleep();
  vi.spyOn(API_SERVICE, "request").mockClear();
  await fetch("/demo/next?path=token/refresh&wait=300");
  const refused = callWebAPI("classes");
  await vi.waitFor(() => expect(count("token/refresh")).toBe(1));
  await spoil("classes", "401");
  await expect(refused).rejects.toMatchObject({ status: 401 });
  expect(get(userStore).auth_token).toBeTruthy();
  expect(count("classes")).toBe(1);
});

test("only a refused renewal leads to the sign-in, and nothing goes out for the next user", async () => {
  await sleep();
  await fetch("/demo/next?path=token/refresh&wait=300");
  const late = callWebAPI("classes");
  const other = await signIn("learner");
  userStore.set(other);
  await expect(late).rejects.toMatchObject({ isCancelled: true });
  expect(get(userStore)).toEqual(other);

  userStore.set({ ...other, auth_token: "run out", refresh_token: "run out, too" });
  // Nobody waits for these, and somebody may be typing.
  await expect(callWebAPI("notifications", { page: 1 })).rejects.toThrow();
  await expect(byItself(() => callWebAPI("classes"))).rejects.toThrow();
  expect(get(userStore).user_id).toBe(other.user_id);
  await expect(callWebAPI("classes")).rejects.toThrow();
  expect([get(userStore), location.pathname]).toEqual([{}, "/login"]);
  expect(get(hasSessionEnded)).toBe(true);
});

test("a password that is refused ends nobody's session", async () => {
  userStore.set({ ...person, auth_token: "mine" });
  await spoil("login", "401");
  await expect(callWebAPI("loginMain", { username: "a", password: "b" })).rejects.toThrow();
  expect(get(userStore).auth_token).toBe("mine");
});

test("the welcome page of a public network is no reply", async () => {
  await spoil("tenant/config", "200");
  await expect(ask({ isMute: true })).rejects.toMatchObject({ status: undefined });
});

test("a list of files is uploaded as files", async () => {
  userStore.set(await signIn("teacher"));
  const { data } = await callWebAPI("upload", { file: [new File(["Sow in spring."], "plan.txt")] });
  const stored = await fetch(data.file_path);
  expect(await stored.text()).toBe("Sow in spring.");
});

const askCached = () => ask({ isCache: true, isMute: true });

/** Where the reply to the next call comes from. */
async function source() {
  await spoil("tenant/config", "503");
  return askCached().then(
    () => "memory",
    () => "server",
  );
}

test("cached replies serve their own user alone", async () => {
  userStore.set(person);
  await askCached();
  expect(await source()).toBe("memory");
  userStore.set({ ...person, auth_token: "refreshed" });
  expect(await source()).toBe("memory");
  userStore.set({ ...person, user_id: 2 });
  expect(await source()).toBe("server");
});

test("a reply that comes after its user has left serves nobody", async () => {
  userStore.set(person);
  await fetch("/demo/next?path=tenant/config&wait=200");
  const late = askCached();
  userStore.set({ ...person, user_id: 2 });
  await late;
  expect(await source()).toBe("server");
});
