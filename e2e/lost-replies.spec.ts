import { homes, menuAddresses, menuEntries, openAs } from "./people";
import { cutServer, expect, type Page, test } from "./school";

for (const [name, home] of Object.entries(homes)) {
  test(`every page of a ${name}'s menu says what did not come, and fills itself later`, async ({
    page,
    context,
  }) => {
    await openAs(page, name, home);
    const addresses = await menuAddresses(page);
    const main = page.getByRole("main");
    const retry = main.getByRole("button", { name: "Retry" });
    const waiting = main.locator('[aria-busy="true"]');
    await expect(waiting).toHaveCount(0);

    const restore = await cutServer(context);
    // The panel covers the first page that fails, and no other.
    const panel = page.getByRole("alert").filter({ hasText: "Oops!" });
    await page.addLocatorHandler(panel, () => panel.getByRole("button").click());
    await page.reload();
    for (const address of addresses) {
      await test.step(address, async () => {
        await menuEntries(page)
          .and(page.locator(`[href="${address}"]`))
          .click();
        await expect(page).toHaveURL(address);
        await expect(retry.first()).toBeVisible();
        await expect(waiting).toHaveCount(0);
        await expect(main.getByText("No data found")).toHaveCount(0);
      });
    }
    await restore();
    await page.evaluate(() => dispatchEvent(new Event("online")));
    await expect(retry).toHaveCount(0);
    await expect(waiting).toHaveCount(0);
  });
}

test("a page that did not come covers itself no longer than the server is gone", async ({
  page,
  context,
}) => {
  await openAs(page, "principal", "/principal/students");
  const restore = await cutServer(context);
  await page.reload();
  await expect(page.getByText("Unable to load the page")).toBeVisible();
  await restore();
  await page.evaluate(() => dispatchEvent(new Event("online")));
  await expect(page.getByText("Unable to load the page")).toBeHidden();
  await expect(page.getByRole("rowheader").first()).toBeVisible();
});

/** Pages beside the menus: who opens what, the path whose reply is lost, and a text that comes with it. */
const PAGES = [
  ["learner", "/learner/settings", "user/profile", "Edit Details"],
  ["learner", "/learner/settings?get_route=certificates", "learner/certificates", "Physics"],
  ["learner", "/learner/tollan/tests", "learner/modules/attempt/v1", "View Result"],
];

for (const [name, address, path, text] of PAGES) {
  test(`${address} says what did not come, and asks for it again`, async ({ page }) => {
    await page.route(`**/api/${path}`, (route) => route.abort());
    await openAs(page, name, address);
    // The first failure of a visit is told over the whole page, each later one in its place.
    const retry = page.getByRole("button", { name: "Retry" }).last();
    await expect(page.getByText("Unable to load the page")).toBeVisible();
    await retry.click();
    await expect(page.getByText("Unable to load the page")).toBeHidden();
    await expect(page.getByText("This could not be loaded.")).toBeVisible();
    await expect(page.locator("main [aria-busy=true], .placeholder")).toHaveCount(0);
    await page.unrouteAll();
    await retry.click();
    await expect(page.getByText(text).first()).toBeVisible();
  });
}

test("marks of the register that found no line go out from the next window", async ({
  page,
  context,
}) => {
  await openAs(page, "teacher", "/teacher/attendance");
  const markOf = (window: Page, name: string) =>
    window.getByRole("group", { name }).getByRole("button", { name: "Absent" });
  await page.getByRole("combobox").click();
  await page.getByRole("option", { name: "Mathematics 7 A" }).click();
  await expect(page.getByRole("combobox")).toHaveText("Mathematics 7 A");
  const restore = await cutServer(context);
  for (const name of ["Yusuf Hakimi", "Parwana Azad"]) await markOf(page, name).click();
  await expect(page.getByRole("button", { name: "Retry" })).toHaveCount(2);
  await page.close();
  await restore();

  const next = await context.newPage();
  let arrived = 0;
  next.on("response", (reply) => {
    if (reply.url().endsWith("/classteacher/attendance/assign")) arrived++;
  });
  // Another class is open there.
  await next.goto("/teacher/attendance");
  await expect.poll(() => arrived).toBe(2);
  await next.getByRole("combobox").click();
  await next.getByRole("option", { name: "Mathematics 7 A" }).click();
  for (const name of ["Yusuf Hakimi", "Parwana Azad"])
    await expect(markOf(next, name)).toHaveAttribute("aria-pressed", "true");
});

test("an assignment that is sent again after a reload, which cut off its reply, is there once", async ({
  page,
}) => {
  await openAs(page, "teacher", "/teacher/assignments/create");
  const assign = async () => {
    await page.getByRole("combobox", { name: "Classes" }).click();
    await page.getByLabel("Science 7 A").check();
    await page.keyboard.press("Escape");
    await expect(page.getByRole("combobox", { name: "Students" })).toHaveText("All");
    await page.getByRole("button", { name: "Assign", exact: true }).click();
  };
  await page.getByLabel("Title").fill("The water cycle");
  await page.getByLabel("Total marks").fill("10");
  // The school has it, and the reply never comes.
  const hasArrived = new Promise((resolve) =>
    page.route("**/teacher/assignment/create", async (route) => resolve(await route.fetch())),
  );
  await assign();
  await hasArrived;
  await page.reload();
  await expect(page.getByLabel("Title")).toHaveValue("The water cycle");
  // Earlier, scripts on their way would get lost.
  await page.unrouteAll();
  await assign();
  await expect(page.getByText("Assignment created successfully").first()).toBeVisible();
  await expect(page.getByText("The water cycle")).toHaveCount(1);
});
