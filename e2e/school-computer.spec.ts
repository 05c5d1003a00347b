import { expect, type Page } from "./school";
import { type Line, setLine, signOut, testOnMachine } from "./machine";
import { menuEntries, signIn } from "./people";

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

const people = {
  learner: "Zarmina Rahimi",
  teacher: "Farid Noori",
  principal: "Habib Wardak",
  campusadmin: "Laila Karimi",
};
const keeper = ["Classes", "Users", "Lessons", "Downloads"];
const school = ["Dashboard", "My Students", "My Teachers"];

/** One after the other, each with the line as it is then: what they find there, and in which menu. */
const day: [keyof typeof people, Line, menu: string[], sees: string][] = [
  [
    "learner",
    "there",
    ["Dashboard", "Classes", "Assignments", "Performance"],
    "Keep a water diary",
  ],
  ["campusadmin", "there", keeper, "Sync and Update"],
  ["learner", "none", ["Dashboard", "Classes", "Performance"], "Cells, the building blocks"],
  ["teacher", "none", ["Classes"], "Science 7 A"],
  ["campusadmin", "none", keeper, "Science-7-A-0326"],
  [
    "teacher",
    "there",
    ["Dashboard", "Classes", "Assignments", "Attendance"],
    "Assignments to Grade",
  ],
  ["teacher", "swallowing", ["Classes"], "Science 7 A"],
  ["learner", "swallowing", ["Dashboard", "Classes", "Performance"], "Cells, the building blocks"],
  ["principal", "nowhere", school, "This could not be loaded."],
  ["principal", "there", school, "Performance Summary"],
  [
    "learner",
    "there",
    ["Dashboard", "Classes", "Assignments", "Performance"],
    "Keep a water diary",
  ],
];

test("a school's computer serves whoever comes next, whatever its line does", async ({ page }) => {
  test.slow();
  await page.setViewportSize({ width: 1280, height: 800 });
  await bringScience(page);
  for (const [index, [person, line, menu, sees]] of day.entries()) {
    await test.step(`${person}, line ${line}`, async () => {
      const isNew = person !== day[index - 1]?.[0];
      if (isNew && index) await signOut(page, people[day[index - 1][0]]);
      await setLine(page, line);
      if (isNew) await signIn(page, person);
      // What comes back does so by itself; a dead line shows once something is asked for.
      else if (line !== "there") await page.reload();
      await expect(menuEntries(page)).toHaveText(menu);
      await expect(page.getByText(sees).first()).toBeVisible();
    });
  }
});
