import { expect, test } from "./school";
import { openAs } from "./people";

test("a learner hands in, the teacher grades by the rubric and returns it, and the learner reads the grade", async ({
  page,
  browser,
  contextOptions,
}) => {
  const learner = await browser.newPage({
    ...contextOptions,
    viewport: { width: 360, height: 740 },
  });
  await openAs(learner, "learner", "/learner/dashboard");
  await learner.getByRole("button", { name: "Keep a water diary for a week" }).click();
  await learner.getByPlaceholder("Post a comment...").fill("We used 12 buckets a day.");
  await learner.getByRole("button", { name: "Submit Assignment" }).click();
  await learner.getByRole("button", { name: "Submit", exact: true }).click();
  await expect(learner.getByText("Assignment submitted successfully").first()).toBeVisible();

  await openAs(page, "teacher", "/teacher/dashboard");
  await page.getByRole("button", { name: "Keep a water diary for a week" }).click();
  await page.getByRole("button", { name: "Zarmina Rahimi" }).click();
  await expect(page.getByText("We used 12 buckets a day.")).toBeVisible();
  await page.getByRole("button", { name: "Grade Rubric" }).click();
  await page.getByRole("button", { name: "The diary" }).click();
  await page.getByRole("button", { name: "Excellent" }).click();
  await page.getByRole("button", { name: "The idea for saving water" }).click();
  await page.getByRole("button", { name: "On the way" }).click();
  const saving = page.waitForRequest("**/teacher/assignment/update/rubric");
  await page.getByRole("button", { name: "Save Grading" }).click();
  expect((await saving).postDataJSON()).toMatchObject({ earned_score: 80 });
  await expect(page.getByText("80.00/100")).toBeVisible();
  await page.getByPlaceholder("Add feedback/note").fill("A careful diary!");
  await page.getByRole("button", { name: "Return Assignment" }).click();
  await page.getByRole("button", { name: "Return", exact: true }).click();
  await expect(page.getByText("1 submission returned").first()).toBeVisible();

  await page.reload();
  await page.getByRole("button", { name: "Zarmina Rahimi" }).click();
  await expect(page.getByPlaceholder("Add feedback/note")).toHaveValue("A careful diary!");

  await learner.reload();
  await expect(learner.getByText("Farid Noori graded this assignment 80.00/100")).toBeVisible();
  await expect(learner.getByText("A careful diary!")).toBeVisible();
});

test("from a learner's attempts a teacher comes back to the class that was open", async ({
  page,
}) => {
  // Every part of the class's results is in sight, and is asked for.
  await page.setViewportSize({ width: 1280, height: 2400 });
  await openAs(page, "teacher", "/teacher/classes");
  await page.getByRole("button", { name: "Mathematics 7 A" }).click();
  await page.getByRole("tab", { name: "Performance" }).click();
  await page.getByRole("button", { name: "Angles in a triangle" }).click();
  await page.getByRole("button", { name: "Yusuf Hakimi" }).click();
  await page.getByRole("button", { name: "View Attempt Result" }).click();
  await expect(page.getByRole("row", { name: "Match the words" })).toContainText("%");
  await page.goBack();
  await expect(page.getByRole("heading", { name: "Yusuf Hakimi" })).toBeVisible();
  await page.goForward();
  await page.getByRole("link", { name: "Back" }).click();
  await expect(page.getByRole("heading", { name: "Yusuf Hakimi" })).toBeVisible();
  await page.getByRole("link", { name: /^Back/ }).click();
  await expect(page.getByRole("heading", { name: "Mathematics 7 A" })).toBeVisible();
  await expect(page.getByRole("tab", { name: "Lessons" })).toBeVisible();
});

test("of 200 learners one after another is marked with the keyboard alone", async ({ page }) => {
  await openAs(page, "librarian", "/teacher/dashboard");
  await page.getByRole("button", { name: "A page about your favourite book" }).click();
  const marks = page.getByRole("textbox", { name: /^Marks:/ });
  await expect(marks).toHaveCount(200);
  await marks.nth(170).focus();
  const typed = Array.from({ length: 30 }, (_, place) => `${place % 10}`);
  for (const [place, mark] of typed.entries()) {
    await page.keyboard.type(mark);
    await page.keyboard.press(place % 2 ? "Enter" : "Tab");
  }
  const shown = () =>
    marks.evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value));
  expect((await shown()).slice(170)).toEqual(typed);
  await expect(page.getByText("Draft")).toBeVisible();
  // The field of the last marks is never left.
  await marks.first().focus();
  await page.keyboard.type("7");
  await page.reload();
  await expect(marks).toHaveCount(200);
  expect(await shown()).toEqual(["7", ...Array(169).fill(""), ...typed]);
});
