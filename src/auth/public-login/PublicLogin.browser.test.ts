import { afterEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-svelte";
import PublicLogin from "./PublicLogin.svelte";

afterEach(() => vi.restoreAllMocks());

const credentials = { email: "teacher@school.test", password: "school-2026" };
const say = (origin: string, data: unknown) =>
  dispatchEvent(new MessageEvent("message", { origin, data }));

test("only the site around the page is heard, and told of learners alone", async () => {
  const post = vi.spyOn(parent, "postMessage");
  const screen = render(PublicLogin);
  const email = screen.getByRole("textbox", { name: "Email/Username" });
  await expect.element(email).toBeVisible();
  say("https://elsewhere.example", credentials);
  say(location.origin, { ...credentials, password: "" });
  await userEvent.keyboard("{Tab}");
  await expect.element(email).toHaveValue("");

  say(location.origin, credentials);
  await expect.element(email).toHaveValue(credentials.email);
  await screen.getByRole("button", { name: "Log in" }).click();
  const refusal = screen.getByText("This feature is only limited to learners.").first();
  await expect.element(refusal).toBeVisible();
  await screen.getByRole("button", { name: "Back" }).click();
  const told = post.mock.calls.filter(([message]) => message === "closeIframe" || message.success);
  expect(told).toEqual([["closeIframe", location.origin]]);
});
