import { userEvent } from "vitest/browser";
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import {
  rememberedPassword,
  resetRememberStore,
  setRememberStore,
} from "../core/session/credentials";
import { host, useHost } from "../core/host/host";
import { chooseLanguage, LanguageEnum } from "../core/language";
import { emailStore, userStore } from "../core/stores";
import Login from "./Login.svelte";

const PASSWORD = "school-2026";
const address = location.href;
const browser = host;

async function open() {
  const screen = render(Login);
  const email = screen.getByRole("textbox", { name: "Email/Username" });
  const password = screen.getByRole("textbox", { name: "Password" });
  // Fields take no text in their first second.
  await expect.element(email).not.toHaveAttribute("readonly");
  return { screen, email, password, remember: screen.getByLabelText("Remember password") };
}

afterEach(async () => {
  useHost(browser);
  history.replaceState(null, "", address);
  userStore.set({});
  emailStore.set({});
  await resetRememberStore();
});

test("Enter signs in and opens the role's home", async () => {
  const { email } = await open();
  await email.fill(" teacher@school.test ");
  await userEvent.keyboard(`{Tab}${PASSWORD}{Enter}`);
  await expect.poll(() => location.pathname).toBe("/teacher/dashboard");
});

test("missing fields are named, and another language leaves what was typed", async () => {
  const { screen, email } = await open();
  await email.fill("  ");
  await screen.getByRole("button", { name: "Log in" }).click();
  await expect.element(screen.getByText("Email/username is required")).toBeVisible();
  await expect.element(screen.getByText("Password is required")).toBeVisible();

  await email.fill("learner@school.test");
  await chooseLanguage(LanguageEnum[2]);
  await expect.element(screen.getByRole("button", { name: "ورود" })).toBeVisible();
  await expect.element(screen.getByRole("textbox").first()).toHaveValue("learner@school.test");
  await chooseLanguage(LanguageEnum[0]);
});

test.each([
  ["learner@school.test", "wrong", "", "Invalid username or password."],
  ["unverified@school.test", PASSWORD, "", "Your account is already linked"],
  ["learner@school.test", PASSWORD, "500", "The site can't be reached."],
])("%s with %s at a server that says '%s': %s", async (user, typed, status, message) => {
  const { screen, email, password } = await open();
  if (status) await fetch(`/demo/next?path=login&status=${status}`);
  await email.fill(user);
  await password.fill(typed);
  await userEvent.keyboard("{Enter}");
  await expect.element(screen.getByText(message)).toBeVisible();
  await expect.element(email).toHaveValue(user);
  await expect.element(password).toHaveValue(typed);
});

test("remembering keeps the fields, forgetting empties them", async () => {
  await setRememberStore({ is_remember: true, email: "zarmina", password: "secret" });
  const { email, password, remember } = await open();
  await expect.element(email).toHaveValue("zarmina");
  await expect.element(password).toHaveValue("secret");

  await remember.click();
  await expect.element(email).toHaveValue("");
  await expect.element(password).toHaveValue("");

  await email.fill("farid");
  await password.fill("other");
  await remember.click();
  await expect.element(email).toHaveValue("farid");
  await expect.element(password).toHaveValue("other");
  expect(await rememberedPassword()).toBe("other");
  expect(JSON.stringify({ ...localStorage, ...sessionStorage })).not.toContain("other");
});

test.each([
  // "a=1&u_n=zarmina@school.test&un=x", as it arrives from an address: with a blank for its plus
  ["IYXgjAZArg gdiAXsATgWwJZ2AAQM4DGAFgPYkA2AdAC4Cme10CAHkA=", "zarmina@school.test"],
  ["z=Mokcb61stXPekbrrY6z4qPvY4u6hgRD", ""],
])("the link code %s names '%s'", async (emailURLCode, user) => {
  await setRememberStore({ is_remember: true, email: "farid", password: "secret" });
  emailStore.set({ emailURLCode });
  const { email, password } = await open();
  await expect.element(email).toHaveValue(user);
  await expect.element(password).toHaveValue("");
});

test("a classroom server lets learners in once the clock is right", async () => {
  const clock = vi.fn(async () => false);
  useHost({
    ...browser,
    classroom: {
      checkDate: async () => ({ data: { is_valid: await clock() } }),
      tryClickerConnection() {},
    },
  });
  const { screen, email, password } = await open();
  await email.fill("learner@school.test");
  await password.fill(PASSWORD);
  await userEvent.keyboard("{Enter}");
  const retry = screen.getByRole("button", { name: "Retry" });
  await expect.element(screen.getByText("Please check the date, time")).toBeVisible();
  await retry.click();
  await expect.element(screen.getByText("It may take up to 10 seconds")).toBeVisible();
  expect(location.pathname).not.toBe("/learner/dashboard");
  let answer: (isRight: boolean) => void = () => {};
  clock.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await retry.click();
  // What follows may take long, and is not to be asked for twice.
  await expect.element(retry).not.toBeInTheDocument();
  answer(true);
  await expect.poll(() => location.pathname).toBe("/learner/dashboard");
});

test("a key store that answers late does not replace what was typed", async () => {
  let answer: (password: string) => void = () => {};
  const passwords = {
    read: () => new Promise<string>((resolve) => (answer = resolve)),
    write: async () => {},
    remove: async () => {},
  };
  useHost({ ...browser, passwords });
  await setRememberStore({ is_remember: true, email: "farid", password: "secret" });
  const { email, password } = await open();
  await email.fill("zarmina");
  answer("secret");
  await password.fill("own");
  await expect.element(email).toHaveValue("zarmina");
  await expect.element(password).toHaveValue("own");
});
