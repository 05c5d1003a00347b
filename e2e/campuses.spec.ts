import { expect, test } from "./school";
import { openAs } from "./people";

test("an administrator works as a campus's own administrator in a window beside the list", async ({
  page,
}) => {
  await openAs(page, "admin", "/admin/campuses");
  await page.getByRole("textbox", { name: "Search" }).fill("herat");
  await page.getByRole("button", { name: "Search" }).click();
  await expect(page.getByRole("rowheader")).toHaveCount(1);

  const window = page.waitForEvent("popup");
  await page.getByRole("button", { name: "Open Herat" }).click();
  const campus = await window;
  await expect(campus.getByText("Herat Girls & Boys School")).toBeVisible();
  await expect(campus.getByRole("link", { name: "Users" })).toBeVisible();
  expect(campus.url()).not.toContain("jwt");
  await page.reload();
  await expect(page.getByRole("button", { name: "Mina Azizi" })).toBeVisible();
});
