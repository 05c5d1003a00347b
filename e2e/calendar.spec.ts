/*
 * Opens assignments from the calendar views of a teacher and of a learner and checks the way back
 * to them. Each group fixes its own time zone, because the day or month in which an assignment
 * appears depends on it. Both tests look for the same assignment, "Prime numbers up to 100", by
 * its button.
 */
import { expect, test } from "./school";
import { openAs } from "./people";

test.describe("in the time that a teacher's list is in", () => {
  // Holds for this group alone. Without it the dates would follow the clock of the machine that
  // runs the tests.
  test.use({ timezoneId: "UTC" });

  test("a teacher goes from a class's calendar to an assignment and back, and saves the day as PDF", async ({
    page,
  }) => {
    await openAs(page, "teacher", "/teacher/classes");
    await page.getByText("Mathematics").first().click();
    await page.getByRole("tab", { name: "Assignments" }).click();
    // One locator serves the list and the day view, as the assignment is a button of the same name
    // in both.
    const assignment = page.getByRole("button", { name: "Prime numbers up to 100" });
    await assignment.click();
    await expect(page.getByText("100 Marks")).toBeVisible();
    await page.getByRole("link", { name: /^Back/ }).click();
    await expect(assignment).toBeVisible();

    await page.getByRole("tab", { name: "Day" }).click();
    await expect(assignment).toBeVisible();
    await page.getByRole("button", { name: "Assignment", exact: true }).click();
    // Listening begins before the press, so a quick download is not missed.
    const download = page.waitForEvent("download");
    await page.getByRole("button", { name: "Download Schedule" }).click();
    expect((await download).suggestedFilename()).toBe("Farid Noori.pdf");
  });
});

test.describe("in the time that a learner's list is in", () => {
  test.use({ timezoneId: "Asia/Kabul" });

  test("on a phone, a learner opens an assignment from the month, and reads how the others went", async ({
    page,
  }) => {
    await page.setViewportSize({ width: 360, height: 740 });
    await openAs(page, "learner", "/learner/assignments");
    await page.getByRole("tab", { name: "Month" }).click();
    await page.getByRole("button", { name: "Prime numbers up to 100" }).click();
    await page.getByRole("link", { name: "Back to Assignments" }).click();

    await page.getByRole("button", { name: "Report" }).click();
    await page.getByRole("button", { name: "Draw a plant cell" }).click();
    await page.getByRole("link", { name: "Back to Assignments Report" }).click();
    const row = page.getByRole("row", { name: "Draw a plant cell" });
    await expect(row).toContainText("85.5%");
    await page.getByRole("button", { name: "Go back" }).click();
    // Go back has to leave the report for the calendar, which is known by its tabs.
    await expect(page.getByRole("tab", { name: "Week" })).toBeVisible();
  });
});
