import { expect, test } from "@playwright/test";
import { openAs } from "./people";

test("a visitor lands on the sign-in page, without a step to go back to", async ({ page }) => {
  await page.goto("/learner/dashboard");
  await expect(page).toHaveURL("/login");
  await expect(page).toHaveTitle("Log in");
  expect(await page.evaluate(() => history.length)).toBe(2);
});

test("a stored session enters its role's tree and no other", async ({ page }) => {
  await openAs(page, "teacher", "/teacher/assignments");
  await expect(page).toHaveURL("/teacher/assignments");
  await page.goto("/admin/campuses");
  await expect(page).toHaveURL("/teacher/dashboard");
});

test("the session outlives its first token", async ({ page }) => {
  const soon = new Date(Date.now() + 60_000).toISOString().slice(0, 19).replace("T", " ");
  const renewed = page.waitForResponse("/api/token/refresh");
  await openAs(page, "teacher", "/teacher/classes", { token_exp: soon });
  const { data } = await (await renewed).json();
  await expect
    .poll(() => page.evaluate(() => JSON.parse(localStorage.user).auth_token))
    .toBe(data.auth_token);
});
