import { openAs } from "./people";
import { cutLine, cutServer, expect, test } from "./school";

test("a page that the connection lost says so, and opens when it is back", async ({
  page,
  context,
}) => {
  await openAs(page, "teacher", "/teacher/dashboard");
  const assignments = page.getByRole("navigation").getByRole("link", { name: "Assignments" });
  await expect(assignments).toBeVisible();
  const mendLine = await cutLine(context);
  await assignments.click();
  await expect(page.getByText("This page could not be loaded.")).toBeVisible();
  await page.getByRole("button", { name: "Retry" }).click();
  await expect(page.getByText("This page could not be loaded.")).toBeVisible();
  await mendLine();
  await expect(page.getByRole("heading", { name: "Assignments" })).toBeVisible();
});

const wifiPage = { contentType: "text/html", body: "Welcome to our Wi-Fi!" };
for (const [what, lost, reply] of [
  ["whose file was lost", /\/Assignments-.*\.js/],
  ["which imports a lost file", /\/assets\/(?!Assignments-).*\.js/],
  ["whose style sheet was lost", /\.css/],
  ["in whose place something else came", /\/assets\/.*\.js/, wifiPage],
] as const) {
  test(`Retry opens a page ${what}, and the program goes on`, async ({ page }) => {
    await openAs(page, "teacher", "/teacher/dashboard");
    const assignments = page.getByRole("navigation").getByRole("link", { name: "Assignments" });
    await expect(assignments).toBeVisible();
    await page.evaluate(() => Object.assign(window, { isSameRun: true }));
    await page.route(lost, (route) => (reply ? route.fulfill(reply) : route.abort()));
    await assignments.click();
    const retry = page.getByRole("button", { name: "Retry" });
    await expect(retry).toBeVisible();
    await page.unrouteAll();
    await retry.click();
    await expect(page.getByRole("heading", { name: "Assignments" })).toBeVisible();
    expect(await page.evaluate(() => "isSameRun" in window)).toBe(true);
  });
}

test("Retry opens a page whose failure the browser remembers", async ({ page }) => {
  await openAs(page, "teacher", "/teacher/dashboard");
  // What a module throws is remembered until the program starts anew.
  await page.route(/\/Assignments-.*\.js/, (route) =>
    route.fulfill({ contentType: "text/javascript", body: "throw new Error('lost')" }),
  );
  await page.getByRole("navigation").getByRole("link", { name: "Assignments" }).click();
  const retry = page.getByRole("button", { name: "Retry" });
  await expect(retry).toBeVisible();
  await page.unrouteAll();
  await retry.click();
  await expect(page.getByRole("heading", { name: "Assignments" })).toBeVisible();
});

test("a page that is slow to come shows that it is on its way", async ({ page }) => {
  await openAs(page, "teacher", "/teacher/dashboard");
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/\/Assignments-.*\.js/, async (route) => {
    await answered;
    await route.continue();
  });
  await page.getByRole("navigation").getByRole("link", { name: "Assignments" }).click();
  await expect(page.getByRole("progressbar")).toBeVisible();
  answer();
  await expect(page.getByRole("heading", { name: "Assignments" })).toBeVisible();
  await expect(page.getByRole("progressbar")).toBeHidden();
});

test("a page opens while the server is away, and Retry fills it once it is back", async ({
  page,
  context,
}) => {
  await openAs(page, "teacher", "/teacher/assignments");
  await expect(page.getByRole("heading", { name: "Assignments" })).toBeVisible();
  const restore = await cutServer(context);
  await page.getByRole("navigation").getByRole("link", { name: "Classes" }).click();
  const retry = page.getByRole("button", { name: "Retry" });
  await expect(retry).toBeVisible();
  await expect(page).toHaveURL("/teacher/classes");
  await restore();
  await retry.click();
  await expect(page.getByText("Science 7 A")).toBeVisible();
});
