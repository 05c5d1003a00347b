import { expect, type Page } from "./school";
import { downloadLesson, signOut, testOnMachine } from "./machine";
import { openAs, signIn } from "./people";

const test = testOnMachine("phone");
test.describe.configure({ mode: "default" });

const pressBack = (page: Page) =>
  page.evaluate(() => document.dispatchEvent(new Event("backbutton", { cancelable: true })));

test("the phone's button leads back through the pages, and not out of them", async ({ page }) => {
  await openAs(page, "learner", "/learner/classes");
  await page.getByText("Science").first().click();
  await expect(page).toHaveURL("/learner/class/dashboard");
  await pressBack(page);
  await expect(page).toHaveURL("/learner/classes");
  await pressBack(page);
  await expect(page.getByText("Science").first()).toBeVisible();
  await expect(page).toHaveURL("/learner/classes");
});

test("in a lesson the phone's button leads from a module to the list, and from there out", async ({
  page,
}) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await openAs(page, "learner", "/learner/classes");
  await page.getByText("Science").first().click();
  await page.getByText("Lessons", { exact: true }).click();
  await page.getByText("Cells, the building").click();
  const assessment = page.getByRole("button", { name: "Assessment" });
  await assessment.click();
  await expect(page.locator("iframe")).toBeVisible();
  await expect(assessment).not.toBeVisible();
  await pressBack(page);
  await expect(assessment).toBeVisible();
  await expect(page.locator("iframe")).toHaveCount(0);
  await pressBack(page);
  await expect(page).toHaveURL("/learner/class/dashboard");
});

test("the app opens for its learner without a look at the sign-in", async ({ page }) => {
  const seen: string[] = [];
  page.on("framenavigated", (frame) => seen.push(new URL(frame.url()).pathname));
  await openAs(page, "learner", "/");
  await expect(page.getByText("My Learning Path")).toBeVisible();
  expect(seen).not.toContain("/login");
});

test("the app takes in the learners of its own institution alone", async ({ page }) => {
  await signIn(page, "learner");
  await expect(page.getByText(/doesn't exist/).first()).toBeVisible();
  await signIn(page, "phone");
  await expect(page).toHaveURL("/learner/dashboard");
});

test("the app goes on opening sessions by itself after a change of the password", async ({
  page,
}) => {
  await openAs(page, "learner", "/learner/dashboard");
  await downloadLesson(page);
  await page.goto("/learner/settings");
  await page.getByRole("tab", { name: "Change Password" }).click();
  await page.getByLabel("Enter Existing Password").fill("school-2026");
  await page.getByLabel("Enter new password").fill("school-2027");
  await page.getByLabel("Confirm new password").fill("school-2027");
  await page.getByRole("button", { name: "Save Changes" }).click();
  await expect(page.getByText("Password changed successfully").first()).toBeVisible();

  // The server has ended the session.
  await page.route("**/api/classes", (route) => route.fulfill({ status: 401 }), { times: 1 });
  const ended = { error_code: 0, data: { error_code: -1 } };
  await page.route("**/api/token/refresh", (route) => route.fulfill({ json: ended }));
  await page.getByRole("link", { name: "Classes" }).click();
  await expect(page.getByText("Science").first()).toBeVisible();
});

/** A learner has a lesson on the phone, and no connection; gives the switch on the demo device's page. */
async function loseConnection(page: Page) {
  const device = await page.context().newPage();
  await device.goto("/demo/device");
  // A window in the background draws once a second.
  await page.bringToFront();
  await page.setViewportSize({ width: 360, height: 740 });
  await openAs(page, "learner", "/learner/dashboard");
  await downloadLesson(page);
  const connection = device.getByLabel("The device has a connection");
  await connection.uncheck();
  return connection;
}

/** Answers the open test and hands it in. */
async function answer(page: Page, ...answers: string[]) {
  const content = page.frameLocator("iframe");
  for (const [index, answer] of answers.entries()) {
    await content.getByRole("radio", { name: answer }).nth(index).check();
  }
  await content.getByRole("button", { name: "Submit" }).click();
}

test("what is learned without a connection is in the report, and reaches the teacher", async ({
  page,
  browser,
}) => {
  test.slow();
  const connection = await loseConnection(page);
  await page.goto("/learner/dashboard");
  await expect(page.getByText("Cells, the building")).toBeVisible();
  await page.getByRole("link", { name: "Classes" }).click();
  await page.getByText("Science").first().click();
  await page.getByText("Cells, the building").click();
  await expect(page).toHaveURL("/learner/lesson/player");
  await page.reload();
  await page.getByRole("button", { name: "Assessment" }).click();
  await answer(page, "One", "Two", "Three");
  await page.getByRole("button", { name: "Learning Objects" }).click();
  await expect(page.getByRole("button", { name: "Assessment Completed" })).toBeVisible();

  await page.goto("/learner/performance");
  const row = page.getByRole("row", { name: "Cells, the building" });
  await expect(row).toContainText("100%");
  await connection.check();
  await expect(page.getByText("Synced Successfully!").first()).toBeVisible();
  await page.getByRole("heading", { name: "Recently Attempted" }).scrollIntoViewIfNeeded();
  await expect(row).toContainText("100%");

  // Teachers have a machine of their own: this one would ask for whom it knows.
  const teacher = await browser.newPage();
  const lesson = { class_id: 501, course_id: 71, lesson_guid: "lesson-71-1" };
  await teacher.addInitScript((router) => {
    localStorage.router = router;
  }, JSON.stringify(lesson));
  await openAs(teacher, "teacher", "/teacher/lesson/report");
  await expect(teacher.getByRole("row", { name: "Zarmina Rahimi" })).toContainText("100%");
});

test("a test goes on when the connection is back, and reaches the school at once", async ({
  page,
}) => {
  test.slow();
  const connection = await loseConnection(page);
  await page.getByText("Cells, the building").click();
  await page.getByRole("button", { name: "Assessment" }).click();
  await answer(page, "Two", "One", "One");
  await page.getByRole("button", { name: "Learning Objects" }).click();
  await page.getByRole("button", { name: "Assessment" }).click();
  const first = page.frameLocator("iframe").getByRole("radio", { name: "One" }).first();
  await first.check();
  await connection.check();
  await expect(page.getByText("Synced Successfully!").first()).toBeVisible();
  await expect(first).toBeChecked();

  const processed = page.waitForResponse("**/api/user/syncup/process");
  await answer(page, "One", "Two", "Three");
  await processed;
  await page.getByRole("button", { name: "Learning Objects" }).click();
  await page.getByRole("button", { name: "Cancel" }).click();
  // Now from the school, for which it is completed, too, though it was failed at first.
  await page.reload();
  await expect(page.getByRole("button", { name: "Assessment Completed" })).toBeVisible();
});

test("a Wi-Fi that leads nowhere hides no downloaded lesson", async ({ page, context }) => {
  await openAs(page, "phone", "/learner/dashboard");
  // The lessons come, but at first not the classes in which they are found.
  await page.request.get("/demo/next?path=offline/learner/structure&status=none");
  await downloadLesson(page);
  await page.waitForFunction(() => /learner_sync\w+":\[\{/.test(localStorage.offlinestore));
  const isServer = ({ pathname }: URL) => /^\/(api|content)\//.test(pathname);
  await context.route(isServer, (route) => route.abort());
  await page.goto("/learner/dashboard");
  await expect(page.getByText("Cells, the building")).toBeVisible();
  await expect(page.getByText("Oops!")).not.toBeVisible();

  // Whoever signs in finds them, too.
  await signOut(page, "Roya Hotak");
  await signIn(page, "phone");
  await expect(page.getByText("Cells, the building")).toBeVisible();
  await expect(page.getByRole("link", { name: "Assignments" })).not.toBeVisible();
  await context.unroute(isServer);
  await expect(page.getByRole("link", { name: "Assignments" })).toBeVisible({ timeout: 15_000 });
});
