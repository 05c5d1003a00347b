import { cutLine, expect, type Page, testOn } from "./school";

const test = testOn("open");
const testExams = testOn("tollan");
const testReligious = testOn("ambrelvell");

async function signUpByPhone(page: Page) {
  await page.goto("/signup");
  await page.getByRole("button", { name: "Continue with Phone" }).click();
  await page.getByRole("textbox", { name: "Phone Number" }).fill("799000111");
  await page.getByRole("button", { name: "Continue" }).click();
  await expect(page.getByText("93799000111")).toBeVisible();
  await page.keyboard.type("123456");
  await page.keyboard.press("Enter");
}

test("a visitor signs up by a link, and nothing typed is lost on the way", async ({
  page,
  context,
}) => {
  await page.goto("/signup");
  await page.getByRole("button", { name: "Continue with Email" }).click();
  const email = page.locator("input[name=email]");
  await email.fill("nadia@school.test");
  await page.getByRole("combobox").click();
  await page.getByRole("option", { name: "Pashto" }).click();
  await expect(page.locator("body")).toHaveAttribute("dir", "rtl");
  await expect(email).toHaveValue("nadia@school.test");
  await page.getByRole("combobox").click();
  await page.getByRole("option").first().click();

  const send = page.getByRole("button", { name: "Get Verification Link" });
  await expect(send).toBeEnabled();
  const mendLine = await cutLine(context);
  await send.click();
  await expect(page.getByText("Unable to connect to the server.").first()).toBeVisible();
  await mendLine();
  await send.click();
  await expect(page.getByText("We've sent an email to nadia@school.test.")).toBeVisible();

  await page.goto("/signup?index=1&change_code=1234&ln=0");
  const password = page.getByRole("textbox", { name: "Password" });
  await password.fill("river");
  await page.getByRole("button", { name: "Continue" }).click();
  await expect(password).toHaveAccessibleDescription(/at least 8 characters/);
  await password.fill("kabul-river");
  await page.getByRole("button", { name: "Continue" }).click();

  await page.getByLabel("Full Name").fill("Nadia Rasuli");
  await page.getByRole("combobox", { name: "Region" }).click();
  await page.getByRole("option", { name: "Paghman" }).click();
  await page.getByRole("button", { name: "Proceed to Education" }).click();
  await page.getByRole("combobox", { name: "Grade" }).click();
  await page.getByRole("option", { name: "8" }).click();
  await page.getByRole("button", { name: "Start Learning" }).click();
  await expect(page).toHaveURL("/learner/dashboard");
  // What has been answered is no page any more.
  await page.goBack();
  await expect(page).toHaveURL("/signup");
  await page.goto("/signup/info");
  await expect(page).toHaveURL("/learner/dashboard");
});

test("a link that is no longer good leaves the other ways open", async ({ page }) => {
  await page.goto("/signup?index=1&change_code=1234&ln=0");
  await page.getByRole("textbox", { name: "Password" }).fill("kabul-river");
  await page.getByRole("button", { name: "Continue" }).click();
  await expect(page.getByText("either invalid or has expired").first()).toBeVisible();
  await page.getByRole("button", { name: "Go back" }).click();
  await page.getByRole("button", { name: "Continue with Email" }).click();
  await expect(page.locator("input[name=email]")).toBeVisible();
});

test("nobody signs up for another institution because the own one is not known", async ({
  page,
}) => {
  await page.route("**/api/tenant/config", (route) => route.abort());
  const sent: number[] = [];
  page.on("request", (request) => {
    if (request.url().endsWith("/signup/request/v2/add")) {
      sent.push(request.postDataJSON().institution_id);
    }
  });
  await page.goto("/signup");
  await page.getByRole("button", { name: "Continue with Email" }).click();
  await page.locator("input[name=email]").fill("nadia@school.test");
  const send = page.getByRole("button", { name: "Get Verification Link" });
  await send.click();
  await expect(page.getByText("An unexpected error has occured")).toBeVisible();
  await page.unrouteAll();
  await send.click();
  await expect.poll(() => sent).toEqual([1001]);
});

async function signUpForExams(page: Page) {
  await signUpByPhone(page);
  await page.getByLabel("Full Name").fill("Nadia Rasuli");
  await page.getByLabel("Date Of Birth").fill("2010-03-05");
  const saving = page.waitForRequest("**/set/personal/info");
  await page.getByRole("button", { name: "Save" }).click();
  expect((await saving).postDataJSON().date_of_birth).toBe("2010-03-05T00:00:00.000Z");
}
const lastStep = "**/set/educational/info";

testExams("the grade of a learner for the exams is saved once", async ({ page }) => {
  let saves = 0;
  await page.route(lastStep, (route) => {
    saves += 1;
    return route.continue();
  });
  await signUpForExams(page);
  await expect(page).toHaveURL("/learner/dashboard");
  expect(saves).toBe(1);
  await expect(page.getByText("Your Email isn't verified yet.")).toBeVisible();
});

testExams("a learner for the exams is asked once, also after a failure", async ({ page }) => {
  await page.route(lastStep, (route) => route.abort());
  await signUpForExams(page);

  const retry = page.getByRole("button", { name: "Retry" });
  await expect(retry).toBeVisible();
  await page.unroute(lastStep);
  await retry.click();
  await expect(page).toHaveURL("/learner/dashboard");
});

testReligious("the religious-studies school asks when its lessons suit", async ({ page }) => {
  await signUpByPhone(page);
  await page.getByLabel("Full Name").fill("Nadia Rasuli");
  await page.getByLabel("Phone No.").fill("0799000111");
  await page.getByRole("button", { name: "Create Account" }).click();

  await page.getByLabel("Date Of Birth").fill("2010-03-05");
  await page.keyboard.press("Escape");
  await page.getByRole("combobox", { name: "Time Zone" }).click();
  await page.getByPlaceholder("Search").fill("kabul");
  await page.getByRole("option", { name: "Kabul" }).click();
  await page.getByRole("combobox", { name: "Time Slot" }).click();
  await page.getByRole("option", { name: "4 PM to 6 PM" }).click();
  await page.getByRole("button", { name: "Next" }).click();
  await expect(page).toHaveURL("/learner/dashboard");
});
