/*
 * Drives assignments from both sides of the school: a learner works on one, hands it in and reads
 * the mark, and a teacher makes one that a learner then plays. Each test enters through openAs
 * with a person and an address, then goes on by the roles, labels and texts on screen. The tests
 * share no variables. Within a test, what a later step needs lies in the page, in the browser's
 * localStorage or with the server, so the order of the steps matters.
 */
import { cutLine, expect, test } from "./school";
import { openAs } from "./people";

// Where the school is: a learner's dates come in that time.
test.use({ timezoneId: "Asia/Kabul" });

test("a learner works on an assignment and hands it in, whatever the line does meanwhile", async ({
  page,
  context,
}) => {
  // The size is set before the page is opened, so the first layout is already the narrow one.
  await page.setViewportSize({ width: 360, height: 740 });
  await openAs(page, "learner", "/learner/dashboard");
  await page.getByRole("button", { name: "Keep a water diary for a week" }).click();

  // A locator is looked up anew at each use, so this one still works after the visit to the player
  // and after the reload.
  const comment = page.getByPlaceholder("Post a comment...");
  await comment.fill("We used 12 buckets a day.");
  await page.getByRole("button", { name: "Add Attachments" }).click();
  await page.getByRole("button", { name: "Add Url" }).click();
  // The address has no scheme, and the link is then named by its last part: school.test/our-diary
  // becomes our-diary.
  await page.getByRole("textbox", { name: "Link" }).fill("school.test/our-diary");
  await page.keyboard.press("Enter");
  await expect(page.getByRole("link", { name: "our-diary" })).toBeVisible();

  // A module is played, and the work is there when one returns from it.
  await page.getByRole("button", { name: "Summary: The water cycle" }).click();
  await page.getByRole("button", { name: "Document" }).click();
  await page.getByRole("button", { name: "Learning Objects" }).click();
  await expect(page.getByRole("button", { name: "Document Completed" })).toBeVisible();
  await page.getByRole("button", { name: "Back" }).click();
  // The comment was typed but not sent, so its text has to outlive the way to the player and back.
  await expect(comment).toHaveValue("We used 12 buckets a day.");

  // The line is cut before the file is chosen, so the first upload is bound to fail. cutLine gives
  // back the function that restores the line.
  const reconnect = await cutLine(context);
  // The bytes are just the word "picture". The steps below go by the file's name and don't need an
  // image that can be drawn.
  const buckets = { name: "buckets.png", mimeType: "image/png", buffer: Buffer.from("picture") };
  await page.locator("input[type=file]").setInputFiles(buckets);
  await expect(page.getByText("Not uploaded yet: buckets.png")).toBeVisible();
  await reconnect();
  // Nothing is pressed after the line is back: the waiting file has to go up by itself.
  await expect(page.getByRole("link", { name: "buckets.png" })).toBeVisible();

  const reconnectAgain = await cutLine(context);
  const submit = page.getByRole("button", { name: "Submit Assignment" });
  // Names are matched in part unless exact is set. Without it, "Submit" would fit "Submit
  // Assignment" as well, and a click on two matches fails.
  const confirm = page.getByRole("button", { name: "Submit", exact: true });
  await submit.click();
  // The two are the link our-diary and the file buckets.png, so the second one counts only because
  // its upload was finished before this cut.
  await expect(page.getByText(/^2 attachments with comment "We used 12 buckets/)).toBeVisible();
  await confirm.click();
  await expect(page.getByText("Unable to connect to the server.").first()).toBeVisible();
  await reconnectAgain();
  // The reload drops all that the page held in memory. The second try must find the comment and
  // both attachments again without anything being filled in.
  await page.reload();
  await submit.click();
  await confirm.click();

  await expect(page.getByText("Assignment submitted successfully").first()).toBeVisible();
  // Once the work is handed in the draft is used up, so the field has to be empty again.
  await expect(comment).toHaveValue("");
  const handedIn = page.getByRole("listitem").filter({ hasText: "We used 12 buckets a day." });
  // A list given to toHaveText fixes the number and the order: the file comes first here, though
  // the link was added before it.
  await expect(handedIn.getByRole("link")).toHaveText(["buckets.png", "our-diary"]);
  // The wait starts before the click, since a popup that opens earlier would be missed. It is
  // awaited after the click, or the test would stand still.
  const picture = page.waitForEvent("popup");
  await handedIn.getByRole("link", { name: "buckets.png" }).click();
  await expect(await picture).toHaveURL(/buckets\.png$/);
});

// The page's own Back links add to the history instead of stepping back in it. After the first
// half it reads dashboard, diary, player, diary, dashboard, triangle, dashboard, and the second
// half walks that row from its end.
test("the browser's way back finds every assignment and its player again", async ({ page }) => {
  await openAs(page, "learner", "/learner/dashboard");
  const title = page.getByRole("heading", { level: 1 });
  const back = page.getByRole("link", { name: "Back" });
  // The player is known by these buttons, two for this module, where the other pages are told
  // apart by their main heading.
  const modules = page.locator(".stogglelist").getByRole("button");
  await page.getByRole("button", { name: "Keep a water diary for a week" }).click();
  await page.getByRole("button", { name: "Summary: The water cycle" }).click();
  await expect(modules).toHaveCount(2);
  await back.click();
  await back.click();
  await page.getByRole("button", { name: "Angles in a triangle" }).click();
  await expect(title).toHaveText("Angles in a triangle");
  await back.click();
  await expect(title).toHaveText("Bagh-e-Bala School");

  await page.goBack();
  await expect(title).toHaveText("Angles in a triangle");
  await page.goBack();
  // Two steps without a check between them: the first lands on the dashboard, the second on the
  // diary.
  await page.goBack();
  await expect(title).toHaveText("Keep a water diary for a week");
  await page.goBack();
  await expect(modules).toHaveCount(2);
});

test("a learner reads the mark, the rubric's levels and the teacher's remark", async ({ page }) => {
  await page.addInitScript(() => {
    // The script runs before the page's own code at every load. With ??= it fills the entry just
    // when there is none, so what the app writes later is not overwritten by the next load.
    localStorage.router ??= JSON.stringify({
      assignment_id: 905,
      back_url: "/learner/performance",
    });
  });
  await openAs(page, "learner", "/learner/assignments/detail");
  await expect(page.getByText("Farid Noori graded this assignment 72.00/100")).toBeVisible();
  await expect(page.getByText("Well done!")).toBeVisible();
  await page.getByRole("button", { name: "Grade Rubric" }).click();
  await page.getByRole("button", { name: "The fractions" }).click();
  await expect(page.locator("[aria-current=true]")).toContainText("Good Point: 21");
  await page.keyboard.press("Escape");
  await page.getByRole("link", { name: "Back to Performance" }).click();
  // The same address that the router entry was given as back_url.
  await expect(page).toHaveURL("/learner/performance");
});

test("a quiz that a teacher picks for an assignment is played by the learner", async ({
  page,
  context,
}) => {
  await openAs(page, "teacher", "/teacher/dashboard");
  await page.getByRole("button", { name: "Create Assignment" }).click();
  await page.getByLabel("Title").fill("The water cycle");
  await page.getByRole("button", { name: "Browse" }).click();
  // Locators of the page don't look into frames, so the picker, and later the player, are reached
  // through frameLocator.
  const picker = page.frameLocator("iframe");
  await picker.getByLabel("Ten questions on the water cycle").check();
  await picker.getByRole("button", { name: "Attach" }).click();
  await expect(page.getByRole("link", { name: "Ten questions on the water cycle" })).toBeVisible();
  await page.getByRole("combobox", { name: "Classes" }).click();
  await page.getByLabel("Science 7 A").check();
  await page.keyboard.press("Escape");
  // No student was picked: choosing the class alone has to take in everyone.
  await expect(page.getByRole("combobox", { name: "Students" })).toHaveText("All");
  await page.getByRole("button", { name: "Assign", exact: true }).click();
  await expect(page.getByText("Assignment created successfully").first()).toBeVisible();

  const learner = await context.newPage();
  // Pages of one context share their localStorage, so the teacher's entries are cleared before the
  // learner's page starts. That empties it for the teacher's page too, which is why nothing more
  // is done there.
  await learner.addInitScript(() => localStorage.clear());
  await openAs(learner, "learner", "/learner/dashboard");
  await learner.getByRole("button", { name: "The water cycle" }).click();
  await learner.getByRole("button", { name: "Ten questions on the water cycle" }).click();
  await learner.getByRole("button", { name: "Start Attempting" }).click();
  const player = learner.frameLocator("iframe");
  await expect(player.getByRole("heading", { name: "Ten questions" })).toBeVisible();
});
