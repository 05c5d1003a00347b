import { expect, test } from "./school";
import { signIn } from "./people";

test("whom an administrator adds signs in with a name of the school's own making", async ({
  page,
  browser,
}) => {
  await signIn(page, "campusadmin");
  await page.getByRole("link", { name: "Users" }).click();
  await page.getByRole("button", { name: "Add User" }).click();
  await page.getByRole("textbox", { name: "Full Name" }).fill("Nadia Amin");
  await page.getByRole("textbox", { name: "Email" }).fill("nadia@school.test");
  await page.getByRole("textbox", { name: "Password" }).fill("school-2026");

  const choose = async (field: string, role: "option" | "checkbox", name: string) => {
    await page.getByRole("combobox", { name: field, exact: true }).click();
    await page.getByRole(role, { name, exact: true }).click();
    if (role === "checkbox") await page.keyboard.press("Escape");
  };
  await choose("ROLES", "checkbox", "Learner");
  await choose("Grade", "option", "7");
  await choose("Section", "option", "A");
  await choose("Session", "option", "2026");
  await choose("Classes", "checkbox", "Maps and mountains");
  await page.getByRole("button", { name: "Save Changes" }).click();
  await expect(page.getByText("No username is provided.")).toBeVisible();
  await page.getByRole("button", { name: "Continue" }).click();
  await expect(page.getByText("User Added Successfully").first()).toBeVisible();

  const { cookies } = await page.context().storageState();
  const other = await browser.newPage({
    baseURL: new URL(page.url()).origin,
    storageState: { cookies, origins: [] },
  });
  await signIn(other, "nadia");
  await other.getByRole("link", { name: "Classes" }).click();
  await expect(other.getByText("Maps and mountains").first()).toBeVisible();
  await other.close();
});
