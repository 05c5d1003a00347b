import { openAs } from "./people";
import { cutLine, cutServer, expect, type Page, test } from "./school";

/**
 * Loses files as many browsers do: what was lost as a module stays lost until the program starts
 * anew. Gives the way back.
 */
async function lose(page: Page, files: RegExp, answer?: { contentType: string; body: string }) {
  const remembered = new Set<string>();
  let isLost = true;
  await page.route(files, (route) => {
    const request = route.request();
    if (isLost && request.resourceType() === "script") remembered.add(request.url());
    if (isLost && answer) return route.fulfill(answer);
    return isLost || remembered.has(request.url()) ? route.abort() : route.continue();
  });
  return () => (isLost = false);
}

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
for (const [what, files, answer] of [
  ["whose file was lost", /\/Assignments-.*\.js/],
  ["which imports a lost file", /\/assets\/(?!Assignments-).*\.js/],
  ["whose style sheet was lost", /\.css/],
  ["in whose place something else came", /\/assets\/.*\.js/, wifiPage],
] as const) {
  test(`Retry opens a page ${what}, and the program goes on`, async ({ page }) => {
    await openAs(page, "teacher", "/teacher/dashboard");
    const assignments = page.getByRole("navigation").getByRole("link", { name: "Assignments" });
    await expect(page.getByText("Quick Actions")).toBeVisible();
    await page.evaluate(() => Object.assign(window, { isSameRun: true }));
    const mendLine = await lose(page, files, answer);
    await assignments.click();
    const retry = page.getByRole("button", { name: "Retry" });
    await expect(retry).toBeVisible();
    mendLine();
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
  // The panel that a first failure brings lies over the page, which says the same.
  const panel = page.getByRole("alert").filter({ hasText: "Unable to load the page" });
  const retry = panel.getByRole("button", { name: "Retry" });
  await expect(retry).toBeVisible();
  await expect(page).toHaveURL("/teacher/classes");
  await restore();
  await retry.click();
  await expect(page.getByText("Science 7 A")).toBeVisible();
});
