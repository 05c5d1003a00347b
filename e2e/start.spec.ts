import { expect, test } from "./school";
import { openAs } from "./people";

test("a visitor lands on the sign-in page, without a step to go back to", async ({ page }) => {
  await page.goto("/learner/dashboard");
  await expect(page).toHaveURL("/login");
  await expect(page).toHaveTitle("Log in");
  expect(await page.evaluate(() => history.length)).toBe(2);
});

test("a stored session enters its role's tree and no other", async ({ page }) => {
  await openAs(page, "teacher", "/teacher/assignments");
  await expect(page).toHaveURL("/teacher/assignments");
  await page.goto("/admin/campuses");
  await expect(page).toHaveURL("/teacher/dashboard");
});

test("the session outlives its first token", async ({ page }) => {
  const soon = new Date(Date.now() + 60_000).toISOString().slice(0, 19).replace("T", " ");
  const renewed = page.waitForResponse("/api/token/refresh");
  await openAs(page, "teacher", "/teacher/classes", { token_exp: soon });
  const { data } = await (await renewed).json();
  await expect
    .poll(() => page.evaluate(() => JSON.parse(localStorage.user).auth_token))
    .toBe(data.auth_token);
});

test("a session that expired overnight goes on, however slowly it is renewed", async ({ page }) => {
  await page.request.get("/demo/next?path=token/refresh&wait=700");
  const expired = { auth_token: "access.1.learner.0", token_exp: "2020-01-01 00:00:00" };
  await openAs(page, "learner", "/learner/classes", expired);
  await expect(page.getByText("Mathematics")).toBeVisible();
  await expect(page).toHaveURL("/learner/classes");
});

test("a home whose texts come late misses none, and keeps its session", async ({ page }) => {
  const complaints: string[] = [];
  page.on("console", (message) => {
    if (message.text().includes("language key")) complaints.push(message.text());
  });
  await page.addInitScript(() => {
    localStorage.language = '{"currentSystemLanguage":"pashto","currentSystemLanguageValue":1}';
  });
  await page.route(/\/pu-.*\.js/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    await route.continue();
  });
  const expired = { auth_token: "access.1.learner.0", token_exp: "2020-01-01 00:00:00" };
  await openAs(page, "learner", "/learner/dashboard", expired);
  await expect(page.getByRole("heading", { level: 1 })).toBeVisible();
  await expect(page).toHaveURL("/learner/dashboard");
  expect(complaints).toEqual([]);
});

test("a session that the server no longer knows ends at the sign-in page", async ({ page }) => {
  const over = { auth_token: "access.1.learner.0", refresh_token: "refresh.1.learner.0" };
  await openAs(page, "learner", "/learner/classes", over);
  await expect(page).toHaveURL("/login");
  await expect(page.getByRole("alert")).toHaveText("Your session has ended. Please log in again.");
  await expect(page.getByRole("button", { name: "Log in" })).toBeVisible();
});

test("a browser that forbids storage serves a session all the same", async ({ page }) => {
  const errors: Error[] = [];
  page.on("pageerror", (error) => errors.push(error));
  await page.addInitScript(() => {
    const forbid = {
      get() {
        throw new DOMException("Access is denied.", "SecurityError");
      },
    };
    Object.defineProperties(window, { localStorage: forbid, sessionStorage: forbid });
  });
  await page.goto("/login");
  await page.getByLabel("Email/Username").fill("learner@school.test");
  await page.getByLabel("Password", { exact: true }).fill("school-2026");
  await page.getByRole("button", { name: "Log in" }).click();
  await expect(page).toHaveURL("/learner/dashboard");
  expect(errors).toEqual([]);
});

test("the sign-in waits for no texts but its own, and the next page for all", async ({ page }) => {
  let bringTexts = () => {};
  const isTyped = new Promise<void>((resolve) => (bringTexts = resolve));
  await page.route(/\/en-.*\.js/, async (route) => {
    await isTyped;
    await route.continue();
  });
  const complaints: string[] = [];
  page.on("console", (message) => {
    if (message.type() === "error") complaints.push(message.text());
  });
  await page.goto("/login");
  await page.getByLabel("Email/Username").fill("learner@school.test");
  await page.getByLabel("Password", { exact: true }).fill("school-2026");
  await page.getByRole("button", { name: "Log in" }).click();
  bringTexts();
  await expect(page.getByRole("heading", { name: "Assignments" })).toBeVisible();
  expect(complaints).toEqual([]);
});

test("a device whose texts cannot be fetched starts in English", async ({ page }) => {
  await page.addInitScript(() => {
    localStorage.language = '{"currentSystemLanguage":"pashto","currentSystemLanguageValue":1}';
  });
  await page.route(/\/pu[-.]/, (route) => route.abort());
  await page.goto("/login");
  await expect(page.getByRole("button", { name: "Log in" })).toBeVisible();
});

test("a page comes together with its frame, and the next one before it is opened", async ({
  page,
}) => {
  let bringFrame = () => {};
  const pageAsked = new Promise<void>((resolve) => (bringFrame = resolve));
  await page.route(/\/home-.*\.js/, async (route) => {
    await pageAsked;
    await route.continue();
  });
  page.on("request", (request) => {
    if (/\/Assignments-.*\.js/.test(request.url())) bringFrame();
  });
  await openAs(page, "teacher", "/teacher/assignments");
  await expect(page.getByRole("heading", { name: "Assignments" })).toBeVisible();

  const next = page.waitForRequest(/\/MyClasses-.*\.js/);
  await page.getByRole("navigation").getByRole("link", { name: "Classes" }).hover();
  await next;
  await expect(page).toHaveURL("/teacher/assignments");
});

test("the home asks for what it shows before its frame is drawn, and once", async ({ page }) => {
  const asked: string[] = [];
  page.on("request", (request) => {
    const [, operation] = request.url().split("/api/");
    if (operation) asked.push(operation);
  });
  await openAs(page, "learner", "/learner/dashboard");
  await expect(page.getByRole("heading", { name: "Assignments" })).toBeVisible();
  await page.waitForLoadState("networkidle");
  const frame = asked.indexOf("user/notifications");
  const home = [
    "classes",
    "learner/recommendations",
    "learner/assignments",
    "learner/stats/lessons",
  ];
  expect(asked.filter((operation) => home.includes(operation)).sort()).toEqual(home.sort());
  for (const operation of home) expect(asked.indexOf(operation)).toBeLessThan(frame);
});
