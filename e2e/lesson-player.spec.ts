import { expect, type Page, test } from "./school";
import { openAs } from "./people";

/** A class in which nobody has begun anything, however often the tests run. */
const science = { class_id: Date.now(), course_id: 71, class_title: "Science" };

/** Opens a lesson as the lesson lists do. */
async function openLesson(page: Page, lesson_guid: string, title: string) {
  await page.addInitScript(
    (context) => (localStorage.router ??= context),
    JSON.stringify({ ...science, lesson_guid, title, back_url: "/learner/class/dashboard" }),
  );
  await openAs(page, "learner", "/learner/lesson/player");
}

const row = (page: Page, name: string) => page.getByRole("button", { name, exact: true });
const completed = (page: Page, name: string) => row(page, `${name} Completed`);
const frame = (page: Page) => page.frameLocator(".iframe_lesson_player");

test("a learner plays a video and a package to the end, and the class has the progress", async ({
  page,
}) => {
  await page.clock.install();
  await openAs(page, "learner", "/learner/classes");
  await page.getByText("Science").click();
  await page.getByText("Lessons", { exact: true }).click();
  const lesson = page.locator("#lesson-71-1");
  await lesson.getByText("Cells, the building blocks of life").click();

  const video = frame(page).locator("video");
  await expect
    .poll(() => video.evaluate((film: HTMLVideoElement) => film.ended), { timeout: 20_000 })
    .toBe(true);
  await expect(completed(page, "Video")).toBeVisible();

  await page.getByText("Interactive").click();
  await expect(frame(page).getByRole("heading", { name: /^Explore/ })).toBeVisible();
  await page.clock.runFor(61_000);
  await expect(completed(page, "Interactive")).toBeVisible();

  await page.getByRole("link", { name: "Back to Lessons" }).click();
  await expect(lesson.getByRole("img", { name: /^[1-9]\d?%$/ })).toBeVisible();
  await lesson.getByText("Cells").click();
  await expect(completed(page, "Video")).toBeVisible();
  await expect(completed(page, "Interactive")).toBeVisible();
});

test("what is done on a lost line counts, and reaches the school once when the line is back", async ({
  page,
  context,
}) => {
  await page.clock.install();
  await openLesson(page, "lesson-71-17", "Levers and pulleys");
  await row(page, "Document").click();
  await expect(frame(page).locator("object")).toBeVisible();
  await context.setOffline(true);
  await page.clock.runFor(11_000);
  await expect(completed(page, "Document")).toBeVisible();

  await row(page, "Video").click();
  await expect(page.getByText("Not available!")).toBeVisible();
  await page.clock.runFor(60_000);
  await expect(row(page, "Video")).toBeVisible();

  const reports = "**/api/learner/module/status/save";
  await page.route(reports, (route) => route.abort());
  await context.setOffline(false);
  await expect(frame(page).locator("video")).toBeVisible();
  await page.reload();
  await expect(completed(page, "Document")).toBeVisible();

  const arrived: unknown[] = [];
  await page.unroute(reports);
  page.on("requestfinished", (request) => {
    if (!request.url().endsWith("/learner/module/status/save")) return;
    const { content_status, content_id } = request.postDataJSON();
    if (content_status === 2) arrived.push(content_id);
  });
  // A minute at a stroke would leave the server no time to answer, as a dead line does.
  for (let second = 0; second < 60; second++) {
    await page.clock.runFor(1000);
    await page.waitForTimeout(20);
  }
  await expect.poll(() => page.evaluate(() => localStorage.progress)).toBe("[]");
  // On a slow machine the film, too, has come to its end by now.
  expect(arrived).not.toEqual([]);
  expect(arrived).toEqual([...new Set(arrived)]);
  await page.reload();
  await expect(completed(page, "Document")).toBeVisible();
});

test("on a phone the list comes first, and again by the way back", async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await openLesson(page, "lesson-71-1", "Cells, the building blocks of life");
  await expect(page.locator("iframe")).toHaveCount(0);
  await row(page, "Video").click();
  await expect(page.getByTitle("dari")).toBeVisible();
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(360);
  await page.getByRole("button", { name: "Learning Objects" }).click();
  await row(page, "Assessment").click();
  await frame(page).getByRole("button", { name: "Finish" }).click();
  await expect(page.getByText("You have completed this module.")).toBeVisible();

  await page.getByRole("button", { name: "Learning Objects" }).click();
  await expect(completed(page, "Assessment")).toBeVisible();
  await expect(page.locator("iframe")).toHaveCount(0);
  await page.getByRole("button", { name: "Back to Lessons" }).click();
  await expect(page).toHaveURL("/learner/class/dashboard");
});

test("on a phone the browser's way back leads out of a module to its list, and forward into it", async ({
  page,
}) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await openAs(page, "learner", "/learner/classes");
  await page.getByText("Science").click();
  await page.getByText("Lessons", { exact: true }).click();
  await page.getByText("Cells, the building blocks of life").click();
  const start = frame(page).getByRole("button", { name: "Finish" });
  await row(page, "Assessment").click();
  await expect(start).toBeVisible();
  await page.goBack();
  await expect(row(page, "Assessment")).toBeVisible();
  await expect(page.locator("iframe")).toHaveCount(0);
  await page.goForward();
  await expect(start).toBeVisible();
  await page.reload();
  await expect(start).toBeVisible();

  // Pages that the content has gone on to are no part of the app's own way back.
  await start.evaluate(() => (location.hash = "second-page"));
  await page.getByRole("button", { name: "Learning Objects" }).click();
  await expect(row(page, "Assessment")).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL("/learner/class/dashboard");
});

test("an assignment's test waits to be started, and the way back leads out of it", async ({
  page,
}) => {
  const items = [
    { content_type: "ASSESSMENT", cms_content_id: 1, title: "Week 3" },
    { content_type: "DOCUMENT", cms_content_id: 2, title: "Notes" },
  ].map((module, index) => ({
    ...module,
    module_unique_identifier: `m${index}`,
    AbsoluteContentURL: `/demo/content/player.html?title=${module.title}`,
  }));
  const context = {
    ...science,
    is_assignment: true,
    assignment_id: Date.now(),
    assignment_title: "Homework",
    items,
    back_url: "/learner/assignments/detail",
    previous_back_url: "/learner/assignments",
  };
  await page.addInitScript((text) => (localStorage.router ??= text), JSON.stringify(context));
  await openAs(page, "learner", "/learner/lesson/player");
  await page.getByRole("button", { name: "Start attempting" }).click();
  await page.getByRole("button", { name: "Full screen" }).click();
  await expect(page.getByRole("button", { name: "Exit full screen" })).toBeVisible();
  await frame(page).getByRole("heading").click();
  await page.keyboard.press("Escape");
  await expect(page.getByRole("button", { name: "Exit full screen" })).toHaveCount(0);
  await frame(page).getByRole("button", { name: "Finish" }).click();
  await expect(completed(page, "Assessment")).toBeVisible();

  await page.getByRole("link", { name: "Back" }).click();
  await expect(page).toHaveURL("/learner/assignments/detail");
  const left = await page.evaluate(() => JSON.parse(localStorage.router));
  expect(left).toMatchObject({ is_assignment: false, items: [], back_url: "/learner/assignments" });
});
