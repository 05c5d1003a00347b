import { openAs, signIn } from "./people";
import { expect, test } from "./school";

/** Of a machine that has slept for a night. */
const OVER = { auth_token: "run out", token_exp: "2026-01-01 00:00:00" };

test("windows that are opened at once renew their session together", async ({ page, context }) => {
  await openAs(page, "teacher", "/demo/content/document.html", OVER);
  const windows = await Promise.all([1, 2, 3, 4].map(() => context.newPage()));
  await Promise.all(windows.map((window) => window.goto("/teacher/classes")));
  for (const window of windows) {
    await expect(window.getByText("Science").first()).toBeVisible();
    await expect(window).toHaveURL("/teacher/classes");
  }
});

test("a session whose new tokens were lost on their way goes on while the old one is good", async ({
  page,
}) => {
  await page.request.get("/demo/next?path=token/refresh&status=lost");
  const soon = new Date(Date.now() + 5 * 60_000).toISOString().slice(0, 19).replace("T", " ");
  const refused = page.waitForResponse("**/token/refresh");
  await openAs(page, "teacher", "/teacher/classes", { token_exp: soon });
  expect((await (await refused).json()).data).toEqual({ error_code: -1 });
  await page.waitForTimeout(2000);
  await page.getByRole("link", { name: "Assignments" }).click();
  await expect(page.getByRole("heading", { name: "Assignments" })).toBeVisible();
});

test("a press after a long sleep goes through, though the line comes a moment later", async ({
  page,
}) => {
  await openAs(page, "teacher", "/teacher/assignments/create");
  await page.getByLabel("Title").fill("The water cycle");
  await page.getByLabel("Total marks").fill("10");
  await page.getByRole("combobox", { name: "Classes" }).click();
  await page.getByLabel("Science 7 A").check();
  await page.keyboard.press("Escape");
  await expect(page.getByRole("combobox", { name: "Students" })).toHaveText("All");
  await page.request.get("/demo/next?path=teacher/assignment/create&status=401");
  await page.request.get("/demo/next?path=token/refresh&status=none");
  await page.getByRole("button", { name: "Assign", exact: true }).click();
  await expect(page.getByText("Assignment created successfully").first()).toBeVisible();
  await expect(page.getByText("The water cycle")).toHaveCount(1);
});

test("a sign-out in one window takes nothing that is half written in another", async ({
  page,
  context,
}) => {
  await signIn(page, "teacher");
  await page.getByRole("button", { name: "Create Assignment" }).click();
  const title = page.getByLabel("Title");
  await title.fill("The water cycle");
  const beside = await context.newPage();
  await beside.goto("/teacher/classes");
  await beside.getByRole("button", { name: "Farid Noori" }).click();
  await beside.getByRole("button", { name: "Sign out" }).click();
  await expect(page).toHaveURL("/login");
  await signIn(page, "teacher");
  await page.getByRole("button", { name: "Create Assignment" }).click();
  await expect(title).toHaveValue("The water cycle");
});

test("a picture that comes after its teacher has left changes nobody else's profile", async ({
  page,
}) => {
  const menu = page.locator(".user-menu-toggle").filter({ visible: true });
  const choose = (name: string) =>
    page.getByRole("button", { name }).filter({ visible: true }).click();
  await openAs(page, "teacher", "/teacher/classes");
  await menu.click();
  await choose("Settings");
  await expect(page.getByLabel("Full Name")).toHaveValue("Farid Noori");
  await page.evaluate(() => fetch("/demo/next?path=file/upload&wait=4000").then(() => {}));
  const uploaded = page.waitForResponse("**/api/file/upload");
  const picture = { name: "me.png", mimeType: "image/png", buffer: Buffer.from("picture") };
  await page.locator("input[type=file]").setInputFiles(picture);
  await page.goBack();
  await menu.click();
  await choose("Sign out");
  await page.getByLabel("Email/Username").fill("learner@school.test");
  await page.getByRole("textbox", { name: "Password" }).fill("school-2026");
  await page.getByRole("button", { name: "Log in" }).click();
  await expect(page).toHaveURL("/learner/dashboard");

  let saves = 0;
  page.on("request", (request) => void (saves += Number(request.url().endsWith("profile/update"))));
  await uploaded;
  await page.goto("/learner/settings");
  await expect(page.getByLabel("Full Name")).toHaveValue("Zarmina Rahimi");
  expect(saves).toBe(0);
});

test("what was typed into forms when the session ended is there again after the sign-in", async ({
  page,
  context,
}) => {
  await signIn(page, "campusadmin");
  await expect(page).toHaveURL("/campus-admin/classes");
  const beside = await context.newPage();
  await beside.goto("/campus-admin/addclass");
  const alias = beside.getByRole("textbox", { name: "Class Alias" });
  await alias.fill("The early birds");
  const open = async () => {
    await page.getByRole("link", { name: "Users" }).click();
    await page.getByRole("button", { name: "Add User" }).click();
  };
  const field = (name: string) => page.getByRole("textbox", { name });
  await open();
  await field("Username").fill("nadia");
  await field("Full Name").fill("Nadia Amin");
  await field("Password").fill("school-2026");
  await page.getByRole("combobox", { name: "ROLES" }).click();
  await page.getByRole("checkbox", { name: "Campus Admin" }).click();
  await page.keyboard.press("Escape");
  await page.request.get("/demo/next?path=admin/user/add&status=401");
  await page.request.get("/demo/next?path=token/refresh&status=401");
  await page.getByRole("button", { name: "Save Changes" }).click();
  await expect(page.getByText("Your session has ended.")).toBeVisible();
  await signIn(page, "campusadmin");
  await open();
  await expect(field("Full Name")).toHaveValue("Nadia Amin");
  await expect(field("Password")).toHaveValue("");
  await beside.goto("/campus-admin/addclass");
  await expect(alias).toHaveValue("The early birds");
});
