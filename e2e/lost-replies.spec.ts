import { openAs } from "./people";
import { expect, test } from "./school";

/** Who opens what, the path whose reply is lost, and a text that comes with it. */
const PAGES = [
  ["campusadmin", "/campus-admin/classes", "admin/classes", "Science-7-A-0326"],
  ["campusadmin", "/campus-admin/users", "admin/users", "Zarmina Rahimi"],
  ["schooladmin", "/school-admin/campuses", "admin/institutions", "Create New Campus"],
  ["admin", "/admin/campuses", "superadmin/institutions", "Zaranj Girls & Boys School"],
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
