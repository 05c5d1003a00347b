/*
 * Follows posts and classes across pages: from a teacher to a learner, back through the browser's
 * history, and from a notification into a class. The first test needs two pages of one context,
 * with the post's id carried from the server's answer into the learner's link. The other two go by
 * the main heading to tell which page or class is open, and by a post or a lesson to tell that its
 * content has come too.
 */
import { readFileSync } from "node:fs";
import LZString from "lz-string";
import { cutLine, expect, test } from "./school";
import { openAs } from "./people";

/**
 * The address of the class page names no class, so this entry is put into localStorage to say
 * which one is meant.
 */
const router = { class_id: 501, class_title: "Science 7 A", course_id: 71, selectedTab: 0 };

test("a teacher's post reaches a learner, who opens it from an e-mail and answers", async ({
  page,
  context,
}) => {
  // The function runs in the browser and can't see the test's variables, so the value is handed
  // over as an argument. An entry that is already there stays as it is.
  await page.addInitScript((value) => {
    localStorage.router ??= value;
  }, JSON.stringify(router));
  await openAs(page, "teacher", "/teacher/class/dashboard");
  await page.getByPlaceholder("Create a new post...").click();
  const dialog = page.getByRole("dialog");
  await dialog.getByRole("textbox").fill("Look at this picture");
  const chooser = page.waitForEvent("filechooser");
  await dialog.getByRole("button", { name: "Add pictures" }).click();
  // The path is relative to the folder that the tests are started in.
  const buffer = readFileSync("public/images/tirel/p1.png");
  // The name has Pashto letters and spaces, and has to reach the learner unchanged.
  await (await chooser).setFiles({ name: "د حجرې انځور.png", mimeType: "image/png", buffer });
  await expect(dialog.getByRole("img", { name: "د حجرې انځور.png" })).toBeVisible();
  // The answer holds the id that the server gave the post, and the learner's link can't be built
  // without it.
  const reply = page.waitForResponse("**/streams/posts/create");
  await dialog.getByRole("button", { name: "Post", exact: true }).click();
  const { post_id } = (await (await reply).json()).data;
  await expect(page.getByRole("article").filter({ hasText: "Look at this" })).toBeVisible();

  const learner = await context.newPage();
  await learner.addInitScript(() => localStorage.clear());
  // The link's code is a compressed query: for a post with id 12 it would hold c=501&p=12&u=1.
  // Base64 can contain a plus sign, which a query would read as a space, so the code is encoded
  // once more for the address.
  const code = LZString.compressToBase64(`c=501&p=${post_id}&u=1`);
  await openAs(learner, "learner", `/learner/class/dashboard?code=${encodeURIComponent(code)}`);
  // The link leads to the one post it names, with a way to the rest of the class.
  await expect(learner.getByRole("article")).toHaveCount(1);
  await expect(learner.getByRole("button", { name: "Go back" })).toBeVisible();
  await expect(learner.getByRole("img", { name: "د حجرې انځور.png" })).toBeVisible();
  const reconnect = await cutLine(context);
  await learner.getByPlaceholder("Post a comment...").fill("How nice!");
  await learner.keyboard.press("Enter");
  await expect(learner.getByText("Unable to connect to the server.").first()).toBeVisible();
  await reconnect();
  // The comment is not typed again: after the failure its text must still be in the field.
  await learner.keyboard.press("Enter");
  await expect(learner.getByText("How nice!")).toBeVisible();
});

test("the browser's way back finds the class that was left, whatever was opened since", async ({
  page,
}) => {
  await openAs(page, "teacher", "/teacher/classes");
  const title = page.getByRole("heading", { level: 1 });
  await page.getByRole("button", { name: "Science 7 A" }).click();
  await expect(title).toHaveText("Science 7 A");
  await page.getByRole("button", { name: "Keep a water diary" }).click();
  await expect(title).toHaveText("Keep a water diary for a week");
  await page.goBack();
  await expect(title).toHaveText("Science 7 A");
  // The heading alone could be right above the posts of another class, so a post of this one is
  // looked for too.
  await expect(page.getByText("Our rules: listen")).toBeVisible();

  await page.getByRole("link", { name: "Classes" }).click();
  await page.getByRole("button", { name: "Mathematics 7 A" }).click();
  await expect(title).toHaveText("Mathematics 7 A");
  await page.goBack();
  // The history now reads classes, Science, classes, Mathematics, as the visit to the diary was
  // dropped when Classes was followed. The second step back therefore reaches Science.
  await page.goBack();
  await expect(title).toHaveText("Science 7 A");
  await expect(page.getByText("Our rules: listen")).toBeVisible();
});

test("a notification that is followed before the classes have come leads to the whole class", async ({
  page,
}) => {
  await openAs(page, "learner", "/learner/notifications");
  await page.getByRole("button", { name: "posted in Mathematics 7" }).click();
  await expect(page.getByRole("heading", { level: 1 })).toHaveText("Mathematics");
  await expect(page.getByRole("article")).toHaveCount(1);
  await page.getByText("Lessons", { exact: true }).click();
  // The lessons show that the whole class has been loaded and not merely the post that the
  // notification told of.
  await expect(page.getByText("Place value up to a million")).toBeVisible();
});
