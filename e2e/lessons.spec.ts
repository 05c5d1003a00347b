import { expect, test } from "./school";
import { openAs } from "./people";

test("a learner finds a lesson in a class, opens it and comes back to its place", async ({
  page,
}) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await openAs(page, "learner", "/learner/classes");
  await page.getByRole("button", { name: "Mathematics" }).click();
  await page.getByRole("tab", { name: "Lessons" }).click();
  await page.getByRole("button", { name: /^Shapes and measures/ }).click();
  await page.getByRole("button", { name: "Reading a scale drawing" }).click();
  await expect(page).toHaveURL("/learner/lesson/player");
  await page.getByRole("button", { name: "Back to Lessons" }).click();
  await expect(page.getByRole("tab", { name: "Lessons", selected: true })).toBeVisible();
  await expect(page.getByRole("button", { name: "Reading a scale drawing" })).toBeInViewport();
});

test("a search looks in every class or in one", async ({ page }) => {
  await openAs(page, "learner", "/learner/classes");
  await page.getByRole("button", { name: "Science" }).waitFor();
  await page.locator("#search-input").fill("fraction");
  await page.keyboard.press("Enter");
  await expect(page.getByRole("listitem").filter({ hasText: "Mathematics" })).toHaveCount(4);
  await page.getByRole("combobox").click();
  await page.getByRole("option", { name: "Science 7 A" }).click();
  await expect(page.getByText("No data found")).toBeVisible();
});

test("the browser's way back finds as much of a list as there was", async ({ page }) => {
  await page.addInitScript(() => {
    localStorage.router ??= JSON.stringify({ class_id: 502, course_id: 72 });
  });
  await openAs(page, "learner", "/learner/lessons");
  await page.getByRole("button", { name: /^Shapes and measures/ }).click();
  await page.getByRole("button", { name: "Reading a scale drawing" }).click();
  await expect(page).toHaveURL("/learner/lesson/player");
  await page.goBack();
  await expect(page.getByRole("button", { name: "Reading a scale drawing" })).toBeInViewport();

  await page.locator("#search-input").fill("the");
  await page.keyboard.press("Enter");
  const found = page.locator(".ssearch").getByRole("listitem");
  await expect(found).toHaveCount(5);
  await page.getByRole("button", { name: "Show more" }).click();
  await found.nth(6).getByRole("button").click();
  await expect(page).toHaveURL("/learner/lesson/player");
  await page.goBack();
  await expect(found).toHaveCount(7);
});

test("a teacher opens the report of a lesson from the class", async ({ page }) => {
  await openAs(page, "teacher", "/teacher/classes");
  await page.getByRole("button", { name: "Science 7 A" }).click();
  await expect(page.getByRole("tab")).toHaveCount(5);
  await page.getByRole("tab", { name: "Lessons" }).click();
  await page.getByRole("button", { name: "Lesson Report" }).first().click();
  await expect(page).toHaveURL("/teacher/lesson/report");
});
