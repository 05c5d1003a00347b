import { expect, test } from "./school";
import { openAs } from "./people";

test("an online class that was saved at last stands in the calendar, learners find its link, and the teacher deletes it", async ({
  page,
  browser,
}) => {
  await openAs(page, "teacher", "/teacher/assignments");
  await page.getByRole("button", { name: "Assignment", exact: true }).click();
  await page.getByText("Create Online Class").click();
  await page.getByRole("combobox", { name: "Classes" }).click();
  await page.getByRole("option", { name: "Science 7 A" }).click();
  await page.getByLabel("Title").fill("Questions before the test");
  await page.getByLabel("Class Link").fill("https://meet.school.test/science");
  const save = page.getByRole("button", { name: "Save & Schedule" });
  const spoil = (how: string) =>
    page.request.get(`/demo/next?path=teacher/class/event/create&${how}`);
  await spoil("status=none");
  await save.click();
  await expect(page.getByText("Unable to connect to the server.").first()).toBeVisible();
  await expect(page.getByText("Oops!")).toBeHidden();
  await expect(page.getByLabel("Title")).toHaveValue("Questions before the test");
  // However often it is pressed, one class stands in the calendar.
  await spoil("wait=500");
  await save.press("Enter");
  await save.press("Enter");
  await expect(page.getByText("Online class scheduled successfully").first()).toBeVisible();

  // One browser knows one user.
  const learner = await browser.newPage();
  await openAs(learner, "learner", "/learner/dashboard");
  await learner.getByRole("button", { name: "Notifications" }).click();
  await learner.getByText("Online class “Questions before the test”").click();
  await expect(learner.getByRole("heading", { name: "Questions before the test" })).toBeVisible();
  await expect(learner.getByText("https://meet.school.test/science")).toBeVisible();

  const entry = page.getByRole("button", { name: "Questions before the test" });
  await entry.click();
  await page.getByRole("main").getByRole("button", { name: "More" }).click();
  await page.getByRole("button", { name: "Delete" }).click();
  await page.getByRole("dialog").getByRole("button", { name: "Delete" }).click();
  await expect(page.getByText("Successfully deleted an Event").first()).toBeVisible();
  await expect(page.getByRole("button", { name: "Prime numbers" })).toBeVisible();
  await expect(entry).toBeHidden();
});
