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
  const learner = page.getByRole("row", { name: "Emal Shinwari" });
  await learner.getByRole("button").click();
  await page.getByRole("row", { name: /^1 / }).getByRole("button").click();
  await expect(page.getByRole("listitem").filter({ hasText: "Which part" })).toContainText(
    "A leaf",
  );

  await page.getByRole("button", { name: "Emal Shinwari" }).click();
  await expect(learner).toBeVisible();
  await page.getByText("Back to Lessons").click();
  await expect(page.getByRole("button", { name: "Solids, liquids and gases" })).toBeVisible();
});
