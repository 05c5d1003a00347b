import { openAs, signIn } from "./people";
import { cutLine, cutServer, expect, test } from "./school";

for (const [name, home] of [
  ["learner", "/learner/dashboard"],
  ["teacher", "/teacher/dashboard"],
  ["campusadmin", "/campus-admin/classes"],
  ["schooladmin", "/school-admin/campuses"],
  ["admin", "/admin/campuses"],
  ["principal", "/principal/dashboard"],
  ["networkhead", "/networkhead/dashboard"],
  ["regionhead", "/regionhead/dashboard"],
]) {
  test(`${name} signs in and stays signed in`, async ({ page }) => {
    await signIn(page, name);
    await expect(page).toHaveURL(home);
    await page.goto("/");
    await expect(page).toHaveURL(home);
  });
}

test("where people sign up by themselves, a visitor finds the way", async ({ page, signUpURL }) => {
  await page.goto("/login");
  await expect(page.getByRole("button", { name: "Log in" })).toBeVisible();
  await expect(page.getByText("Register Here")).toBeHidden();
  await page.goto(`${signUpURL}/login`);
  await expect(page.getByRole("button", { name: "Continue with Phone" })).toBeVisible();
  await page.getByText("Register Here").click();
  await expect(page).toHaveURL(`${signUpURL}/signup`);
});

test("a school whose look-up was lost is there once the line is back", async ({
  context,
  page,
  signUpURL,
}) => {
  const restore = await cutServer(context);
  await page.goto(`${signUpURL}/login`);
  await page.getByLabel("Email/Username").fill("learner@school.test");
  await expect(page.getByText("Register Here")).toBeHidden();
  await restore();
  await expect(page.getByText("Register Here")).toBeVisible();
  await expect(page.getByLabel("Email/Username")).toHaveValue("learner@school.test");
});

test("a principal works in English, and leaves the device its language", async ({ page }) => {
  await page.goto("/login");
  await page.getByRole("combobox").click();
  await page.getByRole("option", { name: "Pashto" }).click();
  const signInButton = page.getByRole("button", { name: "ننوتل" });
  await expect(signInButton).toBeVisible();
  await page.locator("#email").fill("principal@school.test");
  await page.locator("#password").fill("school-2026");
  await signInButton.click();
  await expect(page.getByRole("link", { name: "My Students" })).toBeVisible();
  await expect(page.locator("body")).not.toHaveAttribute("dir", "rtl");
  await page.getByRole("button", { name: "Habib Wardak" }).click();
  await page.getByRole("button", { name: "Sign out" }).click();
  await expect(signInButton).toBeVisible();
});

test("a first visit shows the loader until the institution is known", async ({ page }) => {
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  await page.route("**/tenant/config", async (route) => {
    await answered;
    await route.continue();
  });
  await page.goto("/login");
  const loader = page.locator("#loader-wrapper");
  await expect(page.locator(".sofflinebannertop")).toBeAttached();
  await expect(loader).toBeVisible();
  answer();
  await expect(page.getByRole("button", { name: "Log in" })).toBeVisible();
  await expect(loader).toBeHidden();
});

test("a lost connection is told, and the next attempt succeeds", async ({ page, context }) => {
  await page.goto("/login");
  await expect(page.getByLabel("Email/Username")).toBeVisible();
  const mendLine = await cutLine(context);
  await page.getByLabel("Email/Username").fill("teacher@school.test");
  await page.getByRole("textbox", { name: "Password" }).fill("school-2026");
  await page.keyboard.press("Enter");
  await expect(page.getByText("Unable to connect to the server.").first()).toBeVisible();
  await mendLine();
  await page.keyboard.press("Enter");
  await expect(page).toHaveURL("/teacher/dashboard");
});

test("a request ends when the network gives it up, and on a line that is dead", async ({
  page,
}) => {
  await page.clock.install();
  await page.goto("/login");
  await page.getByLabel("Email/Username").fill("teacher@school.test");
  await page.getByRole("textbox", { name: "Password" }).fill("school-2026");
  const told = page.locator(".notyf__message", { hasText: "Unable to connect" });
  await page.route("**/api/login", (route) => route.abort("timedout"), { times: 1 });
  await page.keyboard.press("Enter");
  await expect(told).toBeVisible();
  await page.clock.runFor(10_000);
  await expect(told).toBeHidden();

  const silent = page.waitForRequest("**/api/login");
  await page.route("**/api/login", () => {}, { times: 1 });
  await page.keyboard.press("Enter");
  await silent;
  await page.clock.runFor(150_000);
  await expect(told).toBeVisible();
  await page.keyboard.press("Enter");
  await page.clock.runFor(1000);
  await expect(page).toHaveURL("/teacher/dashboard");
});

test("a page that was left open over an update starts anew", async ({ page }) => {
  await page.goto("/login");
  await expect(page.getByLabel("Email/Username")).toBeEditable();
  let isOpenedAgain = false;
  page.on("framenavigated", () => (isOpenedAgain = true));
  await page.route("**/assets/**", (route) =>
    isOpenedAgain ? route.continue() : route.fulfill({ status: 404 }),
  );
  await page.getByLabel("Email/Username").fill("teacher@school.test");
  await page.getByRole("textbox", { name: "Password" }).fill("school-2026");
  await page.keyboard.press("Enter");
  await expect(page.getByLabel("Email/Username")).toHaveValue("");
  expect(isOpenedAgain).toBe(true);
});

test("icons that were lost on their way are asked for again", async ({ page }) => {
  await page.route("**/icons-*.woff2", (route) => route.abort(), { times: 1 });
  await page.goto("/login");
  await page.getByRole("textbox", { name: "Password" }).fill("school-2026");
  const isThere = () =>
    [...document.fonts].some(({ family, status }) => family === "remixicon" && status === "loaded");
  await expect.poll(() => page.evaluate(isThere)).toBe(true);
});

test("a look-up without an answer loses no institution", async ({ page }) => {
  const lookUp = "**/tenant/config";
  await page.route(lookUp, (route) => route.abort());
  await page.goto("/login");
  await page.getByLabel("Email/Username").fill("principal@school.test");
  await page.getByRole("textbox", { name: "Password" }).fill("school-2026");
  await page.unroute(lookUp);
  await page.keyboard.press("Enter");
  await expect(page.getByRole("link", { name: "Bagh-e-Bala School" })).toBeVisible();

  await page.route(lookUp, (route) => route.abort());
  await page.getByRole("button", { name: "Habib Wardak" }).click();
  await page.getByRole("button", { name: "Sign out" }).click();
  await expect(page).toHaveURL("/login");
  await page.reload();
  await expect(page.getByRole("img", { name: "Bagh-e-Bala School" })).toBeVisible();
});

test("a held Enter signs in once", async ({ page }) => {
  const requests: string[] = [];
  page.on("request", (request) => requests.push(new URL(request.url()).pathname));
  await page.goto("/login");
  await page.getByLabel("Email/Username").fill("teacher@school.test");
  await page.getByRole("textbox", { name: "Password" }).fill("school-2026");
  for (let press = 0; press < 5; press++) await page.keyboard.down("Enter");
  await expect(page).toHaveURL("/teacher/dashboard");
  expect(requests.filter((path) => path === "/api/login")).toHaveLength(1);
});

test("a language chosen by keyboard turns the page and lasts", async ({ page }) => {
  await page.goto("/login");
  await page.getByRole("combobox").press("Enter");
  await page.getByRole("option", { name: "Pashto" }).press("Enter");
  await expect(page.locator("body")).toHaveAttribute("dir", "rtl");
  await expect(page.getByRole("button", { name: "ننوتل" })).toBeVisible();
  await page.reload();
  await expect(page.getByRole("button", { name: "ننوتل" })).toBeVisible();
});

test("a language that comes late does not replace the one chosen since", async ({ page }) => {
  let give = () => {};
  const isGiven = new Promise<void>((resolve) => (give = resolve));
  await page.route("**/assets/pu-*.js", (route) => isGiven.then(() => route.continue()));
  await page.goto("/login");
  const choose = async (name: string) => {
    await page.getByRole("combobox").click();
    await page.getByRole("option", { name }).click();
  };
  await choose("Pashto");
  await choose("Dari");
  const html = page.locator("html");
  await expect(html).toHaveAttribute("lang", "fa-AF");
  const pashto = page.waitForResponse(/assets\/pu-/);
  give();
  await (await pashto).finished();
  await page.waitForTimeout(300);
  await expect(html).toHaveAttribute("lang", "fa-AF");
});

test("the last sign-in counts in every window", async ({ page, context }) => {
  await signIn(page, "learner");
  await expect(page).toHaveURL("/learner/dashboard");
  const beside = await context.newPage();
  await signIn(beside, "teacher");
  await expect(beside).toHaveURL("/teacher/dashboard");
  await expect(page).toHaveURL("/login");
  await beside.reload();
  await expect(beside).toHaveURL("/teacher/dashboard");

  await page.goto("/teacher/classes");
  await beside.getByRole("button", { name: "Farid Noori" }).click();
  await beside.getByRole("button", { name: "Switch role" }).click();
  await beside.getByRole("button", { name: "Learner", exact: true }).click();
  await expect(page).toHaveURL("/learner/dashboard");
});

test("a campus that was opened from the list ends alone", async ({ page }) => {
  await openAs(page, "admin", "/admin/campuses");
  const opened = page.waitForEvent("popup");
  await page
    .getByRole("button", { name: /^Open / })
    .first()
    .click();
  const campus = await opened;
  const users = campus.getByRole("link", { name: "Users" });
  await expect(users).toBeVisible();
  const stored = await page.evaluate(() => ({ ...localStorage }));
  await campus.request.get("/demo/next?path=admin/users&status=401");
  await users.click();
  await expect(campus.getByText("The session in this window has ended.").first()).toBeVisible();
  await expect(campus).toHaveURL("/admin/campuses");
  await expect(campus.getByRole("button", { name: "Mina Azizi" })).toBeVisible();
  expect(await page.evaluate(() => ({ ...localStorage }))).toMatchObject({ user: stored.user });
});

test("a link opens its session only where it leads", async ({ page }) => {
  await openAs(page, "learner", "/learner/dashboard?x=/principal&jwt=sender");
  await expect(page.getByRole("link", { name: "Performance" })).toBeVisible();
  expect(await page.evaluate(() => JSON.parse(sessionStorage.user).auth_token)).toBe("");
});

test("nothing that was stored stops the start", async ({ page }) => {
  await page.goto("/login");
  const signInButton = page.getByRole("button", { name: "Log in" });
  await expect(signInButton).toBeVisible();
  const colourless = { config: [{ id: 1, primary_text_color: null }] };
  for (const left of [null, {}, [null], "cut off", { config: null }, colourless]) {
    await page.evaluate((text) => {
      for (const storage of [localStorage, sessionStorage]) {
        for (const key of Object.keys(storage)) storage.setItem(key, text);
      }
    }, JSON.stringify(left));
    await page.reload();
    await expect(signInButton).toBeVisible();
  }
});
