import { expect, type Page } from "./school";
import { menus, signOut, takeTurns, testOnMachine, type Turn } from "./machine";
import { signIn } from "./people";

const test = testOnMachine("desktop");
test.describe.configure({ mode: "default" });

/** The campus administrator brings a subject to the school's computer. */
async function bringScience(page: Page) {
  await signIn(page, "campusadmin");
  await expect(page).toHaveURL("/campus-admin/classes");
  await page.getByRole("link", { name: "Lessons" }).click();
  await page.getByText("Grade 7").first().click();
  const dialog = page.getByRole("dialog");
  await dialog.getByText("Science").click();
  await dialog.getByRole("button", { name: "Next" }).click();
  for (const kind of await dialog.getByRole("checkbox").all()) await kind.check();
  await dialog.getByRole("button", { name: "Begin Download" }).click();
  await expect(page.getByText("Science Grade (7)")).toBeVisible();
  await expect(page.getByText("Previous Downloads")).toBeVisible();
  await signOut(page, "Laila Karimi");
}

const day: Turn[] = [
  ["learner", "there", menus.learner, "Keep a water diary"],
  ["campusadmin", "there", menus.campusAdmin, "Sync and Update"],
  ["learner", "none", menus.learnerAlone, "Cells, the building blocks"],
  ["teacher", "none", menus.teacherAlone, "Science 7 A"],
  ["teacher", "there", menus.teacher, "Science 7 A"],
  ["campusadmin", "none", menus.campusAdmin, "Science-7-A-0326"],
  ["teacher", "there", menus.teacher, "Assignments to Grade"],
  ["teacher", "swallowing", menus.teacherAlone, "Science 7 A"],
  ["learner", "swallowing", menus.learnerAlone, "Cells, the building blocks"],
  ["principal", "nowhere", menus.principal, "This could not be loaded."],
  ["principal", "there", menus.principal, "Performance Summary"],
  ["learner", "there", menus.learner, "Keep a water diary"],
];

test("a school's computer serves whoever comes next, whatever its line does", async ({ page }) => {
  test.slow();
  await page.setViewportSize({ width: 1280, height: 800 });
  await bringScience(page);
  await takeTurns(page, day);
});
