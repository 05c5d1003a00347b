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

test("the browser's way back finds the learner who was looked at, whoever came next", async ({
  page,
}) => {
  await openAs(page, "principal", "/principal/students");
  const title = page.getByRole("heading", { level: 1 });
  for (const name of ["Hamid Mohmand", "Samira Haidari"]) {
    await page.getByRole("link", { name: "My Students" }).click();
    await page.getByRole("button", { name }).click();
    await expect(title).toHaveText(name);
  }
  for (let step = 0; step < 2; step++) {
    await page.goBack();
    await expect(title).not.toHaveText("Samira Haidari");
  }
  await expect(title).toHaveText("Hamid Mohmand");
  await page.reload();
  await expect(title).toHaveText("Hamid Mohmand");
});
