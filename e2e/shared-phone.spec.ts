import { expect } from "./school";
import {
  downloadLesson,
  menus,
  setLine,
  signOut,
  takeTurns,
  testOnMachine,
  type Turn,
} from "./machine";
import { menuEntries, signIn } from "./people";

/** The app that takes in everybody. */
const test = testOnMachine("phone", "");
test.describe.configure({ mode: "default" });

const day: Turn[] = [
  ["learner", "none", menus.learnerAlone, "Cells, the building blocks"],
  ["learner", "there", menus.learner, "Keep a water diary"],
  ["yusuf.hakimi", "there", menus.learner, "Keep a water diary"],
  ["yusuf.hakimi", "swallowing", menus.learnerAlone, "This could not be loaded."],
  ["yusuf.hakimi", "there", menus.learner, "Keep a water diary"],
  ["learner", "swallowing", menus.learnerAlone, "Cells, the building blocks"],
  ["teacher", "there", menus.teacher, "Assignments to Grade"],
  ["teacher", "nowhere", menus.teacherAlone, "This could not be loaded."],
  ["principal", "there", menus.principal, "Performance Summary"],
  ["campusadmin", "there", menus.campusAdmin, "Science-7-A-0326"],
  ["campusadmin", "none", menus.campusAdmin, "Science-7-A-0326"],
  ["learner", "nowhere", menus.learnerAlone, "Cells, the building blocks"],
];

test("a phone serves whoever has it, whatever its line does", async ({ page }) => {
  test.slow();
  await page.setViewportSize({ width: 360, height: 740 });
  await signIn(page, "learner");
  await downloadLesson(page);
  await page.goto("/learner/dashboard");
  await signOut(page, "Zarmina Rahimi");
  await takeTurns(page, day);
});

test("whoever works in another of their roles stays in it, and who has left stays away", async ({
  page,
}) => {
  await signIn(page, "teacher");
  await page.getByRole("button", { name: "Farid Noori" }).filter({ visible: true }).click();
  await page.getByRole("button", { name: "Switch role" }).filter({ visible: true }).click();
  await page.getByRole("button", { name: "Learner" }).filter({ visible: true }).click();
  await expect(page).toHaveURL("/learner/dashboard");
  for (const line of ["none", "there"] as const) {
    await setLine(page, line);
    await page.reload();
    await expect(menuEntries(page)).toHaveText(
      line === "there" ? menus.learner : menus.learnerAlone,
    );
    await expect(page).toHaveURL("/learner/dashboard");
  }

  const session = await page.evaluate(() => localStorage.user);
  await signOut(page, "Farid Noori");
  // A web view that is killed right after it may not have written that down yet.
  await page.waitForTimeout(500);
  await page.evaluate((user) => (localStorage.user = user), session);
  await page.goto("/learner/dashboard");
  await expect(page).toHaveURL("/login");

  // The next one may be quicker than the database.
  await page.route("**/*.wasm", async (route) => {
    await page.waitForTimeout(5000);
    await route.continue();
  });
  await signIn(page, "learner");
  await expect(page).toHaveURL("/learner/dashboard");
  await page.waitForTimeout(1000);
  await expect(page).toHaveURL("/learner/dashboard");
});
