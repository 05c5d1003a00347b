import { expect, test } from "./school";
import { openAs } from "./people";

test("a learner goes from the report to a lesson, finishes it, and finds its row done", async ({
  page,
}) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await openAs(page, "learner", "/learner/performance");
  await page.getByRole("heading", { name: "Recently Attempted Lessons" }).scrollIntoViewIfNeeded();
  const row = page.getByRole("row", { name: "Melting, boiling and evaporation" });
  await expect(row.getByRole("img", { name: "75%" })).toBeVisible();
  await row.getByRole("button").click();

  await page.getByRole("button", { name: "Assessment" }).click();
  await page.frameLocator("iframe").getByRole("button", { name: "Finish" }).click();
  await page.getByRole("button", { name: "Learning Objects" }).click();
  await expect(page.getByRole("button", { name: "Assessment Completed" })).toBeVisible();
  await page.getByRole("button", { name: "Back to Performance" }).click();
  await expect(row).toBeInViewport();
  await expect(row.getByRole("img", { name: "Completed" })).toBeVisible();
});

test("a teacher finds the work to grade, of all classes or of one", async ({ page }) => {
  await openAs(page, "teacher", "/teacher/dashboard");
  await expect(page.getByRole("button", { name: "Prime numbers up to 100" })).toBeVisible();
  await page.getByRole("combobox").click();
  await page.getByRole("option", { name: "Science 7 A" }).click();
  await expect(page.getByRole("button", { name: "A food chain near your home" })).toBeVisible();
  await expect(page.getByRole("button", { name: "Prime numbers up to 100" })).toHaveCount(0);
});
