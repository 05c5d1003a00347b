/*
 * Describes each deed as an entry in a table and hands the tables to testDeeds. An entry says who
 * acts and where, how to get ready (fill, and ask where a question comes first), which button does
 * it, which request path belongs to it, and what is seen when it is done. Entries with a common
 * start spread a base such as feed or ownWork and then replace single fields. Most helpers take
 * their words first and give back a function that gets the page later, so nothing touches a page
 * while the tables are built.
 */
import { answer, testDeeds, text } from "./deeds";
import { expect, type Page, testOn } from "./school";

/** What learners and teachers press a button for in their classes. */

const button = (name: string) => (page: Page) =>
  page.getByRole("button", { name, exact: true }).first();
/**
 * Exactly one match is wanted: none means that the deed was lost, and two that it was done twice.
 */
const isOnce = (words: string) => (page: Page) => expect(page.getByText(words)).toHaveCount(1);

/** Presses one after the other. */
const open =
  (...names: string[]) =>
  async (page: Page) => {
    // Names are matched in part and the first match is pressed. Each press waits for its button,
    // so a name may belong to a menu that the press before it opens, as Delete does after More.
    for (const name of names) await page.getByRole("button", { name }).first().click();
  };

/**
 * The role tells the two kinds of list apart: options where one is picked, checkboxes where
 * several can be. Escape closes a list that stays open after the choice.
 */
async function choose(page: Page, field: string, role: "option" | "checkbox", name: string) {
  await page.getByRole("combobox", { name: field }).click();
  await page.getByRole(role, { name }).click();
  await page.keyboard.press("Escape");
}

/** On a phone, whose comments have a button. */
async function comment(page: Page, words: string) {
  await page.setViewportSize({ width: 360, height: 740 });
  // In a class each post can have such a field, and the first one is taken. Posting is left to the
  // caller.
  await page.getByPlaceholder("Post a comment...").first().fill(words);
}

/**
 * Fills in the form without saving it, so it serves both the deed that plans a class and the one
 * that needs a planned class to delete.
 */
async function plan(page: Page) {
  await choose(page, "Classes", "option", "Science 7 A");
  await page.getByLabel("Title").fill("Questions before the test");
  await page.getByLabel("Class Link").fill("https://meet.school.test/science");
}

async function askTeacher(page: Page) {
  // ownWork is declared further down. That works because this runs when a test calls it, after the
  // whole module has been loaded.
  await ownWork.fill(page);
  await page.getByPlaceholder("Post a comment...").fill("How many days?");
}

const feed = { person: "teacher", address: "/teacher/classes", fill: open("Science 7 A") };
const ownWork = {
  person: "learner",
  address: "/learner/dashboard",
  fill: open("Keep a water diary"),
};
/**
 * The same assignment opened by the teacher: fill is taken over, while person and address are
 * replaced.
 */
const work = { ...ownWork, person: "teacher", address: "/teacher/dashboard" };

testDeeds({
  "a post is written": {
    ...feed,
    // A fill given here takes the place of the one spread above, so the base's steps have to be
    // called first.
    async fill(page) {
      await feed.fill(page);
      await page.getByPlaceholder("Create a new post...").click();
      await page.getByRole("dialog").getByRole("textbox").fill("Bring a leaf");
    },
    button: answer("Post"),
    path: "streams/posts/create",
    // Looked for inside an article, so the same words still standing in the dialog don't count as
    // a post.
    done: (page) => page.getByRole("article").getByText("Bring a leaf"),
    check: isOnce("Bring a leaf"),
  },
  "a post is liked": {
    ...feed,
    // The name begins with a number that changes, so just its end is matched: both "1 Like" and
    // "20 Likes" fit.
    button: (page) =>
      page
        .getByRole("article")
        .first()
        .getByRole("button", { name: /Likes?$/ }),
    path: "streams/posts/like",
    // The count and the pressed state have to be right together.
    done: (page) => page.getByRole("button", { name: "20 Likes", pressed: true }),
  },
  "a post is deleted": {
    ...feed,
    ask: open("More", "Delete post"),
    button: answer("Delete"),
    path: "streams/posts/delete",
    done: text("deleted"),
    check: (page) => expect(page.getByText("Our rules: listen")).toHaveCount(0),
  },
  "a comment is written": {
    ...feed,
    async fill(page) {
      await feed.fill(page);
      await comment(page, "Bring a leaf");
    },
    button: button("Post Comment"),
    path: "streams/comments/create",
    done: (page) => page.getByRole("article").getByText("Bring a leaf"),
    check: isOnce("Bring a leaf"),
  },
  "a comment is deleted": {
    ...feed,
    async ask(page) {
      // The search for More is kept to this one comment, since the first More on the page may
      // belong to something else. Inside this function the name comment hides the helper above.
      const comment = page.locator(".scommentitem").filter({ hasText: "May it be" });
      await comment.getByRole("button", { name: "More" }).click();
      await page.getByRole("button", { name: "Delete comment" }).click();
    },
    button: answer("Delete"),
    path: "streams/comments/delete",
    done: text("Successfully deleted a comment"),
    check: (page) => expect(page.getByText("May it be")).toHaveCount(0),
  },
  "a shared file is deleted": {
    ...feed,
    async fill(page) {
      // The width is set before the class is opened, so the page is laid out with the link to the
      // content library from the start.
      await page.setViewportSize({ width: 1280, height: 900 });
      await feed.fill(page);
      await page.getByRole("link", { name: "Check content library" }).click();
      // These two presses end at the question whether to delete, which the deed's button then
      // answers.
      await open("More", "Delete")(page);
    },
    button: answer("Delete"),
    path: "streams/contentLibrary/delete",
    done: text("deleted successfully"),
    check: (page) => expect(page.getByRole("dialog")).toHaveCount(0),
  },
  "an online class is planned": {
    person: "teacher",
    address: "/teacher/schedule/create",
    fill: plan,
    button: button("Save & Schedule"),
    path: "teacher/class/event/create",
    done: (page) => page.getByRole("button", { name: "Questions before the test" }),
    check: isOnce("Questions before the test"),
  },
  "an online class is deleted": {
    person: "teacher",
    address: "/teacher/schedule/create",
    // There has to be an online class before one can be deleted, so it is planned, saved and
    // opened here as part of getting ready.
    async fill(page) {
      await plan(page);
      await open("Save & Schedule", "Questions before the test")(page);
    },
    ask: open("More", "Delete"),
    button: answer("Delete"),
    path: "teacher/class/event/delete",
    done: text("Successfully deleted an Event"),
    // The deleted class's page can't stay open, so the check is that one has been led to the
    // assignments.
    check: (page) => expect(page).toHaveURL("/teacher/assignments"),
  },
  "an assignment is given": {
    person: "teacher",
    address: "/teacher/assignments/create",
    async fill(page) {
      await page.getByLabel("Title").fill("An essay on rain");
      await page.getByLabel("Total marks").fill("10");
      // Classes are checkboxes here, where planning an online class offers them as options.
      await choose(page, "Classes", "checkbox", "Science 7 A");
    },
    button: button("Assign"),
    path: "teacher/assignment/create",
    done: (page) => page.getByRole("button", { name: "An essay on rain" }),
    check: isOnce("An essay on rain"),
  },
  "an assignment is deleted": {
    ...work,
    ask: open("More", "Delete"),
    button: answer("Delete"),
    path: "teacher/assignment/delete",
    done: text("Successfully deleted a assignment"),
  },
  "work is given back": {
    person: "librarian",
    address: "/teacher/dashboard",
    // Marks are filled in for the first learner alone, which agrees with the "1 submission
    // returned" looked for below. Return Assignment then opens the question that the button
    // answers.
    async fill(page) {
      await open("A page about your favourite book")(page);
      await page
        .getByRole("textbox", { name: /^Marks:/ })
        .first()
        .fill("7");
      await open("Return Assignment")(page);
    },
    button: answer("Return"),
    path: "teacher/assignment/status",
    done: text("1 submission returned"),
    check: (page) => expect(page.getByRole("dialog")).toHaveCount(0),
  },
  "work is handed in": {
    ...ownWork,
    // The comment is typed but not posted: it goes along with the work when that is handed in, and
    // has to show up once afterwards.
    async fill(page) {
      await ownWork.fill(page);
      await page.getByPlaceholder("Post a comment...").fill("12 buckets a day");
    },
    ask: open("Submit Assignment"),
    button: answer("Submit"),
    path: "assignment/post",
    done: text("Assignment submitted successfully"),
    check: isOnce("12 buckets a day"),
  },
  "a teacher is asked": {
    ...ownWork,
    fill: askTeacher,
    button: button("Post Comment"),
    path: "assignment/post",
    done: text("How many days?"),
    check: isOnce("How many days?"),
  },
  "a question is deleted": {
    ...ownWork,
    // Posts the question first, so that there is one to delete. The deed itself starts at ask.
    async fill(page) {
      await askTeacher(page);
      await open("Post Comment")(page);
    },
    ask: open("More", "Delete comment"),
    button: answer("Delete"),
    path: "assignment/post/delete",
    done: text("Successfully deleted a comment"),
    check: (page) => expect(page.getByText("How many days?")).toHaveCount(0),
  },
});

/**
 * The common start of both deeds below. Leaving a subject needs no fill, as its button is already
 * on this page.
 */
const subjects = { person: "learner", address: "/learner/classes" };

// There learners choose their subjects by themselves.
testDeeds(
  {
    "a subject is added": {
      ...subjects,
      fill: open("Enroll in more subjects"),
      button: button("Enroll now"),
      path: "user/signup/request/enroll/class",
      done: text("Subject successfully enrolled"),
    },
    "a subject is left": {
      ...subjects,
      ask: open("Unenroll subject"),
      button: answer("Delete"),
      path: "user/signup/request/unenroll/class",
      done: text("Subject successfully unenrolled"),
    },
  },
  testOn("varo"),
);
