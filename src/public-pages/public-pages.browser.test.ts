/*
 * Renders the contact form, the FAQ and the unsubscribe page in a browser and works them as a
 * visitor would. A single spy stands in for the server, and its recorded calls tell what a page
 * has sent. The spy, the user store and the address are shared by the tests, so they are set back
 * before each one; a test that needs a user or another address sets it before it renders.
 */
import { get } from "svelte/store";
import { page, userEvent } from "vitest/browser";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { navigate, path } from "../core/router";
import { API_SERVICE } from "../core/server/service";
import { userStore } from "../core/stores";
import { lzStringEncrypt } from "../core/values/compact-values";
import ContactUs from "./ContactUs.svelte";
import FAQ from "./FAQ.svelte";
import Unsubscribe from "./Unsubscribe.svelte";

const request = vi.spyOn(API_SERVICE, "request");
/**
 * Requests for the tenant's configuration are left out, since they would upset the counts. The
 * list is read anew at each call.
 */
const sent = () => request.mock.calls.filter(([{ api }]) => api !== "tenant/config");

beforeEach(() => {
  // The reset also drops one-time replies that an earlier test left unused.
  request.mockReset().mockResolvedValue({ error_code: 0, data: {} as never });
  userStore.set({});
  navigate("/?forcedZEPShell=1");
});

test("a message is sent once all that it needs is there, and stays after a lost line", async () => {
  render(ContactUs);
  const submit = page.getByRole("button", { name: "Submit" });
  await submit.click();
  await expect.element(page.getByText("Please agree to the terms")).toBeVisible();
  expect(sent()).toEqual([]);

  // Two spaces count as no first name, and "zarmina" without an @ as no email.
  await page.getByLabelText("First Name").fill("  ");
  await page.getByLabelText("Last Name").fill("Rahimi");
  await page.getByLabelText("Email").fill("zarmina");
  await page.getByLabelText("Mobile").fill("0700");
  await page.getByLabelText("Message").fill("I cannot sign in.");
  await page.getByLabelText("Subject").selectOptions("Support");
  await page.getByRole("checkbox").click();
  await submit.click();
  await expect.element(page.getByText("Email is required.")).toBeVisible();
  await expect.element(page.getByText("First name is required.")).toBeVisible();
  expect(sent()).toEqual([]);

  await page.getByLabelText("First Name").fill("Zarmina");
  await page.getByLabelText("Email").fill("zarmina@school.test");
  // The email field was filled last, so Enter is pressed there; it must not send the form.
  await userEvent.keyboard("{Enter}");
  expect(sent()).toEqual([]);
  // Only the next request fails; later ones get the usual reply again.
  request.mockRejectedValueOnce(new Error("offline"));
  await submit.click();
  expect(sent()[0][0].params).toMatchObject({ subject: "Login Problems", city: "" });

  request.mockResolvedValue({ error_code: 0, data: { message: "Thank you." } as never });
  await submit.click();
  await expect.element(page.getByText("Thank you.")).toHaveFocus();
  // A token for the new try may have come meanwhile.
  const { params } = sent()[1][0];
  // Equal fields in both requests prove that the failed try didn't empty the form.
  expect({ ...params, t_Token: null }).toEqual({ ...sent()[0][0].params, t_Token: null });

  request.mockRejectedValueOnce(new Error("offline"));
  await submit.click();
  await expect.element(page.getByText("Thank you.")).not.toBeInTheDocument();
});

test("every tab shows the questions that have an answer, folded", async () => {
  const { container } = render(FAQ);
  const shown = () => container.querySelectorAll("details").length;
  for (const [name, count] of [
    ["General", 12],
    ["Student", 9],
    ["Teacher", 7],
    ["Administrator", 1],
  ] as const) {
    await page.getByRole("tab", { name }).click();
    await expect.poll(shown).toBe(count);
    expect(container.querySelectorAll("details[open]")).toHaveLength(0);
  }
});

const user = { user_id: 7, active_role: "teacher", email: "farid@school.test" };

test.each([
  ["the link of this person", "u=7", "/teacher/dashboard"],
  ["somebody else's link", "u=8", "/login"],
])("%s ends e-mails or the session", async (_, query, address) => {
  userStore.set(user);
  navigate(`/teacher/unsubscribe?code=${encodeURIComponent(lzStringEncrypt(query))}`);
  render(Unsubscribe);
  // User 7 with u=8 is sent to the login without pressing anything.
  if (address !== "/login") await page.getByRole("button", { name: "Save Changes" }).click();
  await expect.poll(() => get(path)).toBe(address);
  expect(sent()).toHaveLength(address === "/login" ? 0 : 1);
  expect(get(userStore).user_id).toBe(address === "/login" ? undefined : 7);
});
