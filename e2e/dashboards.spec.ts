import { expect, test } from "./school";
import { openAs } from "./people";

test("a principal finds a learner and saves the report", async ({ page }) => {
  await openAs(page, "principal", "/principal/students");
  const field = page.getByRole("searchbox", { name: "Search a student..." });
  await expect(field).toBeEditable();
  await field.fill("zarmina");
  await field.press("Enter");
  await expect(page.getByRole("rowheader")).toHaveCount(1);
  await page.getByRole("button", { name: "Zarmina Rahimi" }).click();
  await expect(page.getByRole("row", { name: "Science" })).toBeVisible();

  const file = page.waitForEvent("download");
  await page.getByRole("button", { name: "Download as PDF" }).click();
  expect((await file).suggestedFilename()).toBe("Learner-performance-detail.pdf");
  await page.getByRole("button", { name: "Return" }).click();
  await page.getByRole("link", { name: "My Students" }).click();
  await expect(field).toHaveValue("zarmina");
  await expect(page.getByRole("rowheader")).toHaveCount(1);
});

test("a head opens a school as its principal, and reads the same figures", async ({ page }) => {
  await openAs(page, "networkhead", "/networkhead/schools");
  await page.getByRole("combobox").first().click();
  await page.getByRole("option", { name: "All Months" }).click();
  const school = page.getByRole("row", { name: "Khulm School" });
  const completion = await school.getByRole("cell").first().innerText();

  // Nobody who presses loses the list because the line was gone for a moment.
  await page.request.get("/demo/next?path=superadmin/jwt/principal&status=none");
  await school.getByRole("button").click();
  await expect(page.getByText("Unable to connect").first()).toBeVisible();

  const window = page.waitForEvent("popup");
  await school.getByRole("button").click();
  const principal = await window;
  await expect(principal.getByRole("heading", { name: "Dashboard (Khulm School)" })).toBeVisible();
  await expect(principal.getByText(completion, { exact: true }).first()).toBeVisible();
  await page.reload();
  await expect(page.getByRole("button", { name: "Shirin Amiri" })).toBeVisible();
});

test("an alert of the campus leads to the classes that it is about", async ({ page }) => {
  await openAs(page, "campusadmin", "/campus-admin/dashboard");
  await page.getByRole("link", { name: "Add now" }).click();
  await expect(page.getByRole("rowheader", { name: "Pashto-7-A-0326" })).toBeVisible();
  await expect(page.getByRole("rowheader", { name: "Science-7-A-0326" })).toHaveCount(0);
});
