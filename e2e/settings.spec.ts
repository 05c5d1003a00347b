import { openAs, signIn } from "./people";
import { expect, test, testOn } from "./school";

const testOpen = testOn("open");

testOpen(
  "a learner changes the profile, and the phone number stays as it was",
  async ({ page }) => {
    await signIn(page, "learner");
    await expect(page).toHaveURL("/learner/dashboard");
    await page.goto("/learner/settings");
    const name = page.getByLabel("Full Name");
    await expect(name).toHaveValue("Zarmina Rahimi");
    const save = page.getByRole("button", { name: "Save Changes" });
    await expect(save).toBeDisabled();
    await name.fill("");
    await save.click();
    await expect(name).toHaveAccessibleDescription("Name is required");

    // A picture does not wait for the name.
    const choosing = page.waitForEvent("filechooser");
    await page.getByRole("button", { name: "Edit", exact: true }).click();
    await (await choosing).setFiles("public/images/user-avatar.png");
    await expect(page.getByText("Profile image updated.").first()).toBeVisible();

    await name.fill("Zarmina Wardak");
    await page.getByRole("combobox", { name: "Grade" }).click();
    await page.getByRole("option", { name: "8" }).click();
    const saving = page.waitForRequest("**/user/profile/update");
    await save.click();
    const sent = { full_name: "Zarmina Wardak", phone_number: "93701234567", grade: "8" };
    expect((await saving).postDataJSON()).toMatchObject(sent);
    await expect(page.getByText("Profile updated successfully.").first()).toBeVisible();
    await page.reload();
    await expect(name).toHaveValue("Zarmina Wardak");
    await expect(page.getByRole("combobox", { name: "Grade" })).toHaveText("8");
  },
);

testOpen("a code proves a phone number", async ({ page }) => {
  await signIn(page, "teacher");
  await expect(page).toHaveURL("/teacher/dashboard");
  await page.goto("/teacher/settings");
  await page.getByRole("textbox", { name: "Phone Number" }).fill("799000111");
  await page.getByRole("button", { name: "Verify Now" }).click();
  await expect(page.getByRole("dialog").getByText("93799000111")).toBeVisible();
  await page.keyboard.type("123456");
  await page.keyboard.press("Enter");
  await expect(page.getByText("Verified", { exact: true })).toHaveCount(2);
  await expect(page.getByRole("textbox", { name: "Phone Number" })).toBeDisabled();
});

test("a new password counts from the next sign-in on, though the reply is lost", async ({
  page,
}) => {
  await openAs(page, "principal", "/principal/settings");
  await page.getByRole("tab", { name: "Change Password" }).click();
  const old = page.getByLabel("Enter Existing Password");
  await old.fill("kabul-river");
  await page.getByLabel("Enter new password").fill("school-2027");
  await page.getByLabel("Confirm new password").fill("school-2027");
  const save = page.getByRole("button", { name: "Save Changes" });
  await save.click();
  await expect(page.getByText("The old password is not valid").first()).toBeVisible();
  await old.fill("school-2026");
  await page.request.get("/demo/next?path=user/profile/password/update&status=lost");
  await save.click();
  await expect(page.getByText("Password changed successfully").first()).toBeVisible();
  await page.getByRole("button", { name: "Habib Wardak" }).click();
  await page.getByRole("button", { name: "Sign out" }).click();
  await signIn(page, "principal");
  await expect(page.getByText("Invalid username or password.").first()).toBeVisible();
});
