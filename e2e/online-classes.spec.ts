import { expect, test } from "./school";
import { openAs } from "./people";

test("a learner is told of an online class and finds its link", async ({ page, context }) => {
  await openAs(page, "teacher", "/teacher/schedule/create");
  await page.getByRole("combobox", { name: "Classes" }).click();
  await page.getByRole("option", { name: "Science 7 A" }).click();
  await page.getByLabel("Title").fill("Questions before the test");
  await page.getByLabel("Class Link").fill("https://meet.school.test/science");
  await page.getByRole("button", { name: "Save & Schedule" }).click();
  await expect(page.getByText("Online class scheduled successfully").first()).toBeVisible();

  const learner = await context.newPage();
  await learner.addInitScript(() => localStorage.clear());
  await openAs(learner, "learner", "/learner/dashboard");
  await learner.getByRole("button", { name: "Notifications" }).click();
  await learner.getByText("Online class “Questions before the test”").click();
  await expect(learner.getByRole("heading", { name: "Questions before the test" })).toBeVisible();
  await expect(learner.getByText("https://meet.school.test/science")).toBeVisible();
});
