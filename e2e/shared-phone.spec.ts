import { expect, type Page } from "./school";
import { type Line, setLine, signOut, testOnMachine } from "./machine";
import { menuEntries, signIn } from "./people";

/** The app that takes in everybody. */
const test = testOnMachine("phone", "");
test.describe.configure({ mode: "default" });

async function downloadLesson(page: Page) {
  await page.getByRole("link", { name: "Classes" }).click();
  await page.getByText("Science").first().click();
  await expect(page).toHaveURL("/learner/class/dashboard");
  await page.goto("/learner/downloads");
  await page.getByRole("button", { name: "Living things" }).click();
  await page.getByRole("checkbox", { name: "Cells, the building" }).check();
  await page.getByRole("button", { name: "Download", exact: true }).click();
  await expect(page.getByText("Download Successful").first()).toBeVisible();
  await page.goto("/learner/dashboard");
}

const people = {
  learner: "Zarmina Rahimi",
  "yusuf.hakimi": "Yusuf Hakimi",
  teacher: "Farid Noori",
  principal: "Habib Wardak",
  campusadmin: "Laila Karimi",
};
type Person = keyof typeof people;
const online = ["Dashboard", "Classes", "Assignments", "Performance"];
const offline = ["Dashboard", "Classes", "Performance"];
const keeper = ["Classes", "Users", "Lessons", "Downloads"];

/** One after the other: what they find there, and in which menu. */
const day: [Person, Line, menu: string[], sees: string][] = [
  ["learner", "none", offline, "Cells, the building blocks"],
  ["learner", "there", online, "Keep a water diary"],
  ["yusuf.hakimi", "there", online, "Keep a water diary"],
  ["yusuf.hakimi", "swallowing", offline, "This could not be loaded."],
  ["yusuf.hakimi", "there", online, "Keep a water diary"],
  ["learner", "swallowing", offline, "Cells, the building blocks"],
  [
    "teacher",
    "there",
    ["Dashboard", "Classes", "Assignments", "Attendance"],
    "Assignments to Grade",
  ],
  ["teacher", "nowhere", ["Classes"], "This could not be loaded."],
  ["principal", "there", ["Dashboard", "My Students", "My Teachers"], "Performance Summary"],
  ["campusadmin", "there", keeper, "Science-7-A-0326"],
  ["campusadmin", "none", keeper, "Science-7-A-0326"],
  ["learner", "nowhere", offline, "Cells, the building blocks"],
];

test("a phone serves whoever has it, whatever its line does", async ({ page }) => {
  test.slow();
  await page.setViewportSize({ width: 360, height: 740 });
  await signIn(page, "learner");
  await downloadLesson(page);
  let last: Person = "learner";
  for (const [person, line, menu, sees] of day) {
    await test.step(`${person}, line ${line}`, async () => {
      const isNew = person !== last;
      if (isNew) await signOut(page, people[last]);
      last = person;
      await setLine(page, line);
      if (isNew) await signIn(page, person);
      // What comes back does so by itself; a dead line shows once something is asked for.
      else if (line !== "there") await page.reload();
      await expect(menuEntries(page)).toHaveText(menu);
      await expect(page.getByText(sees).first()).toBeVisible();
    });
  }
});

test("whoever works in another of their roles stays in it, and who has left stays away", async ({
  page,
}) => {
  await signIn(page, "teacher");
  await page.getByRole("button", { name: people.teacher }).filter({ visible: true }).click();
  await page.getByRole("button", { name: "Switch role" }).filter({ visible: true }).click();
  await page.getByRole("button", { name: "Learner" }).filter({ visible: true }).click();
  await expect(page).toHaveURL("/learner/dashboard");
  for (const line of ["none", "there"] as const) {
    await setLine(page, line);
    await page.reload();
    await expect(menuEntries(page)).toHaveText(line === "there" ? online : offline);
    await expect(page).toHaveURL("/learner/dashboard");
  }

  const session = await page.evaluate(() => localStorage.user);
  await signOut(page, people.teacher);
  // A web view that is killed right after it may not have written that down yet.
  await page.waitForTimeout(500);
  await page.evaluate((user) => (localStorage.user = user), session);
  await page.goto("/learner/dashboard");
  await expect(page).toHaveURL("/login");
});
