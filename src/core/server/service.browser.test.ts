import { get } from "svelte/store";
import { page } from "vitest/browser";
import { beforeEach, expect, test, vi } from "vitest";
import { above } from "../above";
import { callWebAPI } from "./api";
import { checkInternet } from "./connectivity";
import { API_SERVICE } from "./service";
import { digestOf } from "../values/digest";
import { userStore } from "../stores";

/** Spoils the next reply of an operation's path. */
const spoil = (path: string, status: string) => fetch(`/demo/next?path=${path}&status=${status}`);
const ask = (parameters = {}) =>
  callWebAPI("tenant_config", { domain_name: "", is_b2c_enabled: false, ...parameters });

const person = { user_id: 1, active_role: "learner", institution_id: 1 };
const signInAgain = vi.fn(() => new Promise<void>((resolve) => setTimeout(resolve, 100)));

beforeEach(() => {
  above.silentLogin = signInAgain;
  signInAgain.mockClear();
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
  request.mockRestore();
});

test("a connection that breaks off brings no reply", async () => {
  await spoil("tenant/config", "none");
  await expect(ask({ isMute: true })).rejects.toMatchObject({ status: undefined });
  await spoil("internet/check", "none");
  expect(await checkInternet()).toBe(false);
  expect(await checkInternet()).toBe(true);
});

test("a refused token signs in again, but not for ever", async () => {
  userStore.set({ ...person, auth_token: "refused" });
  const refuse = () => Promise.all([spoil("classes", "401"), spoil("streams/posts", "401")]);
  for (let time = 0; time < 3; time++) {
    await refuse();
    // What is refused at the same time needs one new sign-in.
    const replies = [callWebAPI("classes"), callWebAPI("stream_posts", { class_id: 1, page: 1 })];
    await Promise.allSettled(replies);
    await signInAgain.mock.results.at(-1)?.value;
  }
  expect(signInAgain).toHaveBeenCalledTimes(3);
  await spoil("classes", "401");
  await expect(callWebAPI("classes", { isMute: true })).rejects.toThrow();
  expect(get(userStore).auth_token).toBe("refused");
  await spoil("classes", "401");
  await expect(callWebAPI("classes")).rejects.toThrow();
  expect(signInAgain).toHaveBeenCalledTimes(3);
  expect([get(userStore), location.pathname]).toEqual([{}, "/login"]);
});

test("a password that is refused ends nobody's session", async () => {
  userStore.set({ ...person, auth_token: "mine" });
  await spoil("login", "401");
  await expect(callWebAPI("loginMain", { username: "a", password: "b" })).rejects.toThrow();
  expect(signInAgain).not.toHaveBeenCalled();
});

test("the welcome page of a public network is no reply", async () => {
  await spoil("tenant/config", "200");
  await expect(ask({ isMute: true })).rejects.toMatchObject({ status: undefined });
});

test("a list of files is uploaded as files", async () => {
  const password = digestOf("school-2026");
  const { data: user } = await callWebAPI("loginMain", {
    username: "teacher@school.test",
    password,
  });
  userStore.set(user);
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
