import { expect, type Page, test } from "./school";
import { openAs } from "./people";

const menuEntry = (page: Page, name: string) =>
  page.getByRole("navigation").getByRole("link", { name });

test("a menu entry opens its page, loads no other, and gives the document its title", async ({
  page,
}) => {
  await openAs(page, "teacher", "/teacher/dashboard");
  await expect(page).toHaveTitle("Dashboard");
  const loaded: string[] = [];
  page.on("request", (request) => loaded.push(request.url()));
  await menuEntry(page, "Classes").click();
  await expect(page).toHaveURL("/teacher/classes");
  await expect(page).toHaveTitle("Classes");
  await expect(menuEntry(page, "Classes")).toHaveAttribute("aria-current", "page");
  expect(loaded.filter((address) => /Attendance|Assignments/.test(address))).toEqual([]);
});

test("the focus goes to the title of a page that opens, unless somebody has use for it", async ({
  page,
}) => {
  await openAs(page, "teacher", "/teacher/attendance");
  const title = (name: string) => page.getByRole("main").getByRole("heading", { name });
  await expect(title("Daily Attendance")).toBeVisible();
  await expect(page.locator("body")).toBeFocused();
  await menuEntry(page, "Assignments").press("Enter");
  await expect(title("Assignments")).toBeFocused();
  await expect(title("Assignments")).toHaveCSS("outline-style", "none");

  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/\/MyClasses-.*\.js/, async (route) => {
    await answered;
    await route.continue();
  });
  await menuEntry(page, "Classes").click();
  const search = page.getByRole("textbox", { name: "Search for a lesson" });
  await search.click();
  answer();
  await expect(title("My Classes")).toBeVisible();
  await expect(search).toBeFocused();

  // On a phone that title is read out alone.
  await page.setViewportSize({ width: 360, height: 740 });
  await menuEntry(page, "Assignments").click();
  await menuEntry(page, "Classes").press("Enter");
  await expect(title("My Classes")).toBeFocused();
});

test("an address without a page leads home and leaves no step to go back to", async ({ page }) => {
  await openAs(page, "principal", "/principal/students");
  await page.evaluate(() => {
    const link = document.createElement("a");
    link.href = "/principal/reports";
    document.body.append(link);
    link.click();
  });
  await expect(page).toHaveURL("/principal/dashboard");
  await page.goBack();
  await expect(page).toHaveURL("/principal/students");
});

test("pages without a menu entry keep the title; some fill the window alone", async ({ page }) => {
  await openAs(page, "teacher", "/teacher/assignments");
  await expect(page).toHaveTitle("Assignments");
  await page.goto("/teacher/courses");
  await expect(page).toHaveURL("/teacher/subjects");
  await expect(page.getByRole("navigation")).toBeVisible();
  await expect(page.locator("[aria-current]")).toHaveCount(0);
  await page.goto("/teacher/schedule/create");
  await expect(page.getByRole("heading")).toBeVisible();
  await expect(page.getByRole("navigation")).toBeHidden();
});

test("a search lasts until a page of the menu is opened", async ({ page }) => {
  await openAs(page, "learner", "/learner/search");
  await expect(page).toHaveURL("/learner/dashboard");
  const field = page.getByRole("textbox", { name: "Search for a lesson" });
  await field.fill("photosynthesis");
  await field.press("Enter");
  await expect(page).toHaveURL("/learner/search");
  await page.reload();
  await expect(field).toHaveValue("photosynthesis");
  await menuEntry(page, "Performance").click();
  await expect(field).toHaveValue("");
  expect(await page.evaluate(() => localStorage.common)).toBe('{"searchString":""}');
  await page.goBack();
  await expect(page).toHaveURL("/learner/dashboard");
});

test("a notification leads to its post, also from a search", async ({ page }) => {
  await openAs(page, "learner", "/learner/classes");
  const field = page.getByRole("textbox", { name: "Search for a lesson" });
  await field.fill("cells");
  await field.press("Enter");
  await page.getByRole("button", { name: "Notifications" }).click();
  await page.getByRole("button", { name: "Farid Noori posted in Science 7" }).first().click();
  await expect(page.getByText("Tomorrow we look at plant cells.")).toBeVisible();
  await expect(page.getByText("Our rules: listen")).toHaveCount(0);
  await expect(field).toHaveValue("");
});

test("the side menu stays in sight on a long page", async ({ page }) => {
  await openAs(page, "teacher", "/teacher/dashboard");
  await page.addStyleTag({ content: "main { min-height: 300vh }" });
  await page.evaluate(() => scrollTo(0, 900));
  await expect(menuEntry(page, "Dashboard")).toBeInViewport();
});

test("on a phone the button of the filters leaves the way to the next page free", async ({
  page,
}) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await openAs(page, "campusadmin", "/campus-admin/users");
  await page.getByRole("button", { name: "Next" }).click();
});

test("on a phone one changes the role and signs out from the header", async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await openAs(page, "teacher", "/teacher/attendance");
  await expect(menuEntry(page, "Attendance")).toHaveAttribute("aria-current", "page");
  const userMenu = page.getByRole("button", { name: "Farid Noori" });
  await userMenu.click();
  await page.getByRole("button", { name: "Switch role" }).click();
  await page.getByRole("button", { name: "Learner", exact: true }).click();
  await expect(page).toHaveURL("/learner/dashboard");
  await expect(menuEntry(page, "Performance")).toBeVisible();

  await userMenu.click();
  await page.getByRole("button", { name: "Sign out" }).click();
  await expect(page).toHaveURL("/login");
  await page.goto("/learner/dashboard");
  await expect(page).toHaveURL("/login");
});

test("a chosen language turns the frame and is told to the server", async ({ page }) => {
  await page.addInitScript(() => {
    localStorage.config ??= JSON.stringify({ config: [{ id: 1, languages: "0,1" }] });
  });
  await openAs(page, "learner", "/learner/classes", { isB2CUser: 1 });
  await page.getByRole("button", { name: "English" }).click();
  const told = page.waitForRequest("**/user/language/switch");
  await page.getByRole("button", { name: "Pashto" }).click();
  expect((await told).postDataJSON()).toEqual({ CurrentLanguage: 1 });
  await expect(menuEntry(page, "ټولګي")).toHaveAttribute("aria-current", "page");
  await expect(page.locator("body")).toHaveAttribute("dir", "rtl");
});

for (const [who, tenant, fields, address] of [
  ["a school", 1, { profile_completion_step: 1, isB2CUser: 1 }, "/signup/info"],
  ["the religious school", 498, { profile_completion_step: 2 }, "/ambrel/vell/signup/info"],
  ["the religious school", 498, { time_zone: "" }, "/ambrel/vell/personal/info"],
] as const) {
  test(`a learner of ${who} with ${JSON.stringify(fields)} completes the profile`, async ({
    page,
  }) => {
    await page.addInitScript((id) => {
      localStorage.config ??= JSON.stringify({ config: [{ id }] });
    }, tenant);
    await openAs(page, "learner", "/learner/classes", fields);
    await expect(page).toHaveURL(address);
  });
}
