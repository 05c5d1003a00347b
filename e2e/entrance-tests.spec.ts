import { expect, type Locator, test } from "./school";
import { openAs } from "./people";

/** The frame of another site hears presses only once the browser has drawn it. */
async function press(button: Locator, effect: Locator) {
  await expect(async () => {
    await button.click({ timeout: 2000 });
    await expect(effect).toBeVisible({ timeout: 2000 });
  }).toPass();
}

test("a simulated test is taken, left and gone on with, and its answers are read", async ({
  page,
}) => {
  await openAs(page, "learner", "/learner/tollan/tests");
  await page.getByRole("button", { name: "Generate Test" }).click();
  await expect(page.getByText("Number of Questions: 160")).toBeVisible();
  await page.getByRole("button", { name: "Start Test" }).click();
  await expect(page.getByText("Please read the instructions").first()).toBeVisible();
  await page.getByRole("checkbox").check();
  await page.getByRole("button", { name: "Start Test" }).click();

  const content = page.frameLocator("iframe");
  const back = page.getByRole("button", { name: "Back to Subjects" });
  await press(content.getByRole("button", { name: "Close the subjects" }), back);
  await back.click();
  await expect(content.getByText("open_sidebar")).toBeVisible();
  // Only the test itself can end the visit.
  await page.evaluate(() => postMessage("close_window", "*"));
  await content.getByRole("button", { name: "Open the subjects" }).click();
  await page.getByRole("button", { name: "Back to Tollan" }).click();
  await expect(page.getByRole("heading", { name: "Attempt History" })).toBeVisible();

  await page.getByRole("button", { name: "Resume Test" }).click();
  await press(content.getByRole("button", { name: "Finish" }), page.getByText("75.0%"));
  await expect(page.getByText("1 hr 2 min 5 sec")).toBeVisible();
  await page.getByRole("button", { name: "View Answers" }).click();
  await expect(content.getByText("open_sidebar")).toBeVisible();
  await page.getByRole("button", { name: "Back to Tollan" }).click();

  const taken = page.getByRole("row", { name: "View Result" }).first();
  await expect(taken).toContainText("2026-11-27 20:00");
  await taken.getByRole("button").click();
  await expect(page.getByText("11/27/2026")).toBeVisible();
  await page.getByRole("button", { name: "View Answers" }).click();
  await page.getByRole("button", { name: "Biology" }).click();
  await expect(page.getByText("60%")).toBeVisible();
  await expect(page.getByText("Question Skipped")).toBeVisible();
});

test("past papers are found by year and province, page by page", async ({ page }) => {
  await openAs(page, "learner", "/learner/tollan/tests");
  await page.getByRole("button", { name: "Try Tollan Form" }).click();
  const rows = page.getByRole("row", { name: "Start Test" });
  await expect(rows).toHaveCount(10);
  await page.getByRole("button", { name: "See More" }).click();
  await expect(rows).toHaveCount(18);
  await page.getByRole("combobox", { name: "Province" }).click();
  await page.getByRole("option", { name: "Urozgan" }).click();
  await expect(rows).toHaveCount(6);
});
