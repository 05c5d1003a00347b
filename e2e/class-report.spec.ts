/*
 * Goes down a teacher's report step by step, from a class or lesson through a learner's attempts
 * to a single question, and checks that each way up leads to the right level. The first test
 * starts at the list of classes in a wide window. The second starts in a lesson's report on a
 * phone, with the lesson put into localStorage beforehand. The height of the window matters to the
 * first test, which changes it along the way.
 */
import { expect, test } from "./school";
import { openAs } from "./people";

test("a teacher goes from a class's figures down to one answer, and all the way back", async ({
  page,
}) => {
  // Every part of the report is in sight, and is asked for.
  await page.setViewportSize({ width: 1280, height: 2400 });
  await openAs(page, "teacher", "/teacher/classes");
  await page.getByText("Science").first().click();
  await page.getByRole("tab", { name: "Performance" }).click();
  await page.getByRole("button", { name: "Show more" }).click();
  await page.getByRole("button", { name: "Solids, liquids and gases" }).click();

  await page.getByRole("button", { name: "Assessment" }).click();
  // The window is made low so that the table no longer fits. The last row has to be scrolled to,
  // which the click does by itself.
  await page.setViewportSize({ width: 1280, height: 600 });
  const last = page.getByRole("row").last();
  await last.getByRole("button").click();
  await expect(page.getByRole("heading", { name: "Assessment Attempt Summary" })).toBeVisible();
  await page.goBack();
  // Coming back must also restore how far the page was scrolled, since being in the table
  // somewhere out of sight is not enough.
  await expect(last).toBeInViewport();
  await page.setViewportSize({ width: 1280, height: 2400 });
  const learner = page.getByRole("row", { name: "Emal Shinwari" });
  await learner.getByRole("button").click();
  // The space after the 1 keeps attempts such as 10 or 11 from matching.
  await page.getByRole("row", { name: /^1 / }).getByRole("button").click();
  await expect(page.getByRole("listitem").filter({ hasText: "Which part" })).toContainText(
    "A leaf",
  );

  // On the page of an attempt, the learner's name is the button that leads up to the table of
  // learners.
  await page.getByRole("button", { name: "Emal Shinwari" }).click();
  await expect(learner).toBeVisible();
  await page.getByText("Back to Lessons").click();
  await expect(page.getByRole("button", { name: "Solids, liquids and gases" })).toBeVisible();
});

test("on a phone, an attempt's questions lead back to the learner's attempts", async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  const lesson = { class_id: 501, course_id: 71, lesson_guid: "lesson-71-8" };
  // The page's address does not say which lesson is meant, so the entry is there before the page's
  // code runs. It is not replaced on later loads.
  await page.addInitScript((router) => (localStorage.router ??= router), JSON.stringify(lesson));
  await openAs(page, "teacher", "/teacher/lesson/report");
  await page.getByRole("button", { name: "Learning Objects" }).click();
  await page.getByRole("button", { name: "Assessment" }).click();
  await page.getByRole("button", { name: "details for Emal Shinwari" }).click();
  const attempts = page.getByRole("heading", { name: "Assessment Attempt Summary" });
  // The browser's way back and the page's own link must end in the same list. They are kept as
  // functions so that each is run in its turn, and the second round starts from where the first
  // one returned to.
  for (const goBack of [
    () => page.goBack(),
    () => page.getByRole("link", { name: "Back" }).click(),
  ]) {
    await page.getByRole("row", { name: "Attempt 1" }).getByRole("button").click();
    await expect(page.getByText("Which part of the plant")).toBeVisible();
    await goBack();
    await expect(attempts).toBeVisible();
  }
  await page.getByRole("button", { name: "Emal Shinwari" }).click();
  await expect(page.getByRole("button", { name: "details for Emal Shinwari" })).toBeVisible();
});
