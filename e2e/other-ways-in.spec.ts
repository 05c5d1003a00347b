import { expect, type Page, testOn } from "./school";

const test = testOn("open");
const testExams = testOn("tollan");

async function chooseAtGoogle(page: Page, name: string, from = "/login") {
  await page.goto(from);
  await page.getByRole("button", { name: "Continue with Google" }).click();
  await page.getByRole("link", { name: `${name}@school.test`, exact: true }).click();
}

async function typeNewPassword(page: Page, password: string) {
  await page.getByRole("textbox", { name: "New Password", exact: true }).fill(password);
  await page.getByRole("textbox", { name: "Confirm new password" }).fill(password);
  await page.getByRole("button", { name: "Reset Password" }).click();
  await expect(page.getByText("Your password has been reset.")).toBeVisible();
  await page.getByRole("link", { name: "Back To Login" }).click();
  await page.getByLabel("Email/Username").fill("learner@school.test");
  await page.getByRole("textbox", { name: "Password" }).fill(password);
  await page.getByRole("button", { name: "Log in" }).click();
  await expect(page).toHaveURL("/learner/dashboard");
}

test("Google names a learner, and its token stays out of the address", async ({ page }) => {
  // Also by way of the sign-up, which knows an account that is there already.
  await chooseAtGoogle(page, "learner", "/signup");
  await expect(page).toHaveURL("/learner/dashboard");
  await page.goBack();
  await expect(page.getByRole("heading", { name: "Choose an account" })).toBeVisible();
  expect(page.url()).not.toContain("access_token");
});

test("a newcomer from Google signs up", async ({ page }) => {
  await page.goto("/signup");
  await page.getByRole("button", { name: "Continue with Google" }).click();
  await page.getByRole("link", { name: "Cancel" }).click();
  await expect(page).toHaveURL("/signup");
  await chooseAtGoogle(page, "newcomer");
  // On a shared computer somebody else may be the next to sign up.
  await page.getByRole("button", { name: "One more step" }).click();
  await page.reload();
  await expect(page.getByRole("button", { name: "Continue with Email" })).toBeVisible();
  await chooseAtGoogle(page, "newcomer");
  await expect(page).toHaveURL("/signup");
  await expect(page.getByLabel("Email")).toHaveValue("newcomer@school.test");
  await expect(page.getByLabel("First name")).toHaveValue("Nadia");
  await page.getByRole("button", { name: "Confirm Details" }).click();
  await expect(page).toHaveURL("/signup/info");
});

test("a sign-in through Google that failed leaves nothing to the next person", async ({ page }) => {
  await page.route("**/api/login/external", (route) => route.abort());
  await chooseAtGoogle(page, "learner");
  await expect(page.getByText("Unable to connect to the server.").first()).toBeVisible();
  const stored = await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]));
  expect(stored).not.toContain("learner@school.test");
  await page.getByRole("link", { name: "Register" }).click();
  await expect(page.getByRole("button", { name: "Continue with Email" })).toBeVisible();
});

test("nobody is signed in by somebody else's link", async ({ page }) => {
  for (const state of ["", "state=guessed&"]) {
    await page.goto(`/login#${state}access_token=google.teacher@school.test`);
    await expect(page).toHaveURL("/login");
    await expect(page.getByRole("button", { name: "Log in" })).toBeVisible();
    await page.goto("about:blank");
  }
});

for (const hasReply of [true, false]) {
  const end = hasReply ? "" : ", also when the last reply is lost";
  test(`a learner moves to the new section and comes in${end}`, async ({ page }) => {
    await chooseAtGoogle(page, "moving");
    await expect(page.getByText("Your Section has been Updated!")).toBeVisible();
    if (!hasReply) await page.route("**/demo/google-user", (route) => route.abort());
    await expect(page).toHaveURL("/learner/dashboard");
  });
}

test("a teacher whose move fails works on in the old campus", async ({ page }) => {
  await chooseAtGoogle(page, "moving-teacher");
  await expect(page.getByText("Transfer Failed!")).toBeVisible();
  await page.getByRole("button", { name: "Continue in previous campus" }).click();
  await expect(page).toHaveURL("/teacher/classes");
});

test("a forgotten password is replaced by way of a code", async ({ page }) => {
  await page.goto("/login");
  await page.getByRole("link", { name: "Forgot password?" }).click();
  const email = page.getByRole("textbox", { name: "Enter email address" });
  await email.fill("nobody@school.test");
  await page.getByRole("button", { name: "Send Email" }).click();
  await expect(page.getByText("does not exist on our system").first()).toBeVisible();
  await email.fill("learner@school.test");
  await page.getByRole("button", { name: "Send Email" }).click();

  await expect(page.getByRole("textbox").first()).toBeFocused();
  await page.keyboard.type("9999");
  const confirm = page.getByRole("button", { name: "Confirm OTP" });
  await confirm.click();
  await expect(page.getByText("Invalid OTP entered.").first()).toBeVisible();
  await page.getByRole("textbox").first().focus();
  await page.keyboard.type("1234");
  await confirm.click();
  await typeNewPassword(page, "kabul-river");
});

test("the link of an e-mail leads to the new password, in its language", async ({ page }) => {
  const told: string[] = [];
  page.on("requestfinished", async (request) => {
    // One that ends with the test has no headers any more.
    const headers = await request.allHeaders().catch(() => undefined);
    told.push(headers?.referer ?? "");
  });
  await page.goto("/forgot-password?id=1&change_code=1234&ln=2");
  await page.reload();
  await expect(page.locator("html")).toHaveAttribute("lang", "fa-AF");
  await page.getByRole("combobox").click();
  await page.getByRole("option").first().click();
  await typeNewPassword(page, "kabul-river");
  expect(told.join()).not.toContain("change_code");
  expect(told.join()).toContain("localhost");
});

test("another learning site learns who has signed in, and this program does not", async ({
  page,
}) => {
  await page.goto("/demo/content/other-site.html");
  const frame = page.frameLocator("iframe");
  await expect(frame.getByLabel("Email/Username")).toBeEditable();
  await page.getByRole("button", { name: "Sign in Zarmina" }).click();
  await frame.getByRole("button", { name: "Log in" }).click();
  await expect(page.getByText("Welcome, Zarmina Rahimi!")).toBeVisible();
  await page.goto("/");
  await expect(page).toHaveURL("/login");
});

testExams("a code that was sent to the phone opens the exams", async ({ page }) => {
  await page.goto("/login");
  await page.getByRole("button", { name: "Continue with Phone" }).click();
  const phone = page.getByRole("textbox", { name: "Phone Number" });
  // Also when the step had to be fetched first.
  await expect(phone).toBeFocused();
  await phone.fill("701234567");
  await page.getByRole("button", { name: "Continue" }).click();
  await expect(page.getByText("93701234567")).toBeVisible();
  await page.keyboard.type("12345");
  // Another language keeps number and code.
  await page.getByRole("combobox").click();
  await page.getByRole("option").last().click();
  await expect(page.getByText("93701234567")).toBeVisible();
  await page.getByRole("textbox").last().focus();
  await page.keyboard.type("6");
  await page.keyboard.press("Enter");
  await expect(page).toHaveURL("/learner/dashboard");
});

testExams("the client organisation's learners come in, and nobody else", async ({ page }) => {
  await page.goto("/login");
  await page.getByRole("link", { name: "Continue with Varo" }).click();
  const email = page.getByLabel("Email/Username");
  await email.fill("teacher@school.test");
  await page.getByRole("textbox", { name: "Password" }).fill("school-2026");
  await page.keyboard.press("Enter");
  await expect(page.getByText("This feature is only limited to learners.").first()).toBeVisible();
  await email.fill("learner@school.test");
  await page.keyboard.press("Enter");
  await expect(page).toHaveURL("/learner/dashboard");
});
