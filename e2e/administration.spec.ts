/*
 * Lists what administrators do with users, classes and campuses, as entries of one table that
 * testDeeds turns into tests. An entry spreads in a person and an address, `fill` prepares the
 * form, `ask` does what has to precede the last press, and `button` finds the control for that
 * press. `path` names the request that belongs to the deed, `done` finds what shows its success,
 * and `check` looks at what should hold afterwards. The helpers above the table work on the
 * visible roles and names of the controls, so a changed label has to be changed here too.
 */
import { answer, testDeeds, text } from "./deeds";
import { expect, type Page } from "./school";

/**
 * Gives a function that finds the button once it gets a page, so it can stand in an entry as it is
 * or be pressed at once with button("Save Changes")(page).click(). The exact name keeps "Delete"
 * apart from "Delete Habib Wardak".
 */
const button = (name: string) => (page: Page) => page.getByRole("button", { name, exact: true });

/**
 * Replaces what a field holds, one field after the other. Names have to match exactly, or
 * "Address" would also find "Contact Email Address".
 */
async function type(page: Page, fields: Record<string, string>) {
  for (const [name, value] of Object.entries(fields)) {
    await page.getByRole("textbox", { name, exact: true }).fill(value);
  }
}
async function choose(page: Page, field: string, role: "option" | "checkbox", name: string) {
  await page.getByRole("combobox", { name: field, exact: true }).click();
  await page.getByRole(role, { name, exact: true }).click();
  // A list of checkboxes takes several choices and doesn't end with the first, so it is closed by
  // key before the form is used further.
  if (role === "checkbox") await page.keyboard.press("Escape");
}
/**
 * The file exists only in memory, its lines joined by line breaks. The last file input on the page
 * is taken, in case there are several.
 */
async function upload(page: Page, name: string, mimeType: string, ...lines: string[]) {
  const buffer = Buffer.from(lines.join("\n"));
  await page.locator("input[type=file]").last().setInputFiles({ name, mimeType, buffer });
}

/** The file stays chosen after the line has dropped. */
const importing = (...lines: string[]) => ({
  async fill(page: Page) {
    await button("Import")(page).click();
    await upload(page, "new.csv", "text/csv", ...lines);
  },
  button: button("Upload"),
});

/**
 * The name may be part of a longer one: "Herat" also finds the button "Edit Herat Girls & Boys
 * School". After the search just one campus may match, since a click on several buttons fails.
 */
async function edit(page: Page, campus: string) {
  await page.getByRole("textbox", { name: "Search" }).fill(campus);
  await button("Search")(page).click();
  await page.getByRole("button", { name: `Edit ${campus}` }).click();
}

/** As another administrator of the school. */
async function describeNadia(page: Page) {
  await edit(page, "Bagh-e-Bala");
  await button("Add")(page).click();
  await type(page, { Username: "nadia", Email: "nadia@school.test", Password: "nadia-2026" });
  await type(page, { "Full Name": "Nadia Amin" });
}

const users = { person: "campusadmin", address: "/campus-admin/users" };
const classes = { person: "campusadmin", address: "/campus-admin/classes" };
const ownCampuses = { person: "schooladmin", address: "/school-admin/campuses" };
const campuses = { person: "admin", address: "/admin/campuses" };
/**
 * The same page as for `users`, but signed in as somebody else, for the deeds about Halima.
 */
const evening = { person: "evening", address: "/campus-admin/users" };

/**
 * Waits until no dialog is left, so a deed that succeeds but leaves its question open still fails.
 */
const isAlone = (page: Page) => expect(page.getByRole("dialog")).toHaveCount(0);
const editHalima = (page: Page) => button("Edit Halima Sediqi")(page).click();

testDeeds({
  "a namesake is added": {
    ...users,
    async fill(page) {
      await button("Add User")(page).click();
      await type(page, { "Full Name": "Yusuf Hakimi", Password: "school-2026" });
      await choose(page, "ROLES", "checkbox", "Principal");
    },
    // Saving only brings up the question about the name; the press that adds the user is
    // "Continue".
    ask: (page) => button("Save Changes")(page).click(),
    button: answer("Continue"),
    path: "admin/user/add",
    done: text("User Added Successfully"),
  },
  "a user is changed": {
    ...users,
    async fill(page) {
      await button("Edit Laila Karimi")(page).click();
      await type(page, { "Full Name": "Laila Karimi-Noor" });
    },
    button: button("Save Changes"),
    path: "admin/user/update",
    isChange: true,
    // Looks for the new name in the table itself, so the list has to show the change and not only
    // report it.
    done: (page) => page.getByRole("rowheader", { name: "Laila Karimi-Noor" }),
  },
  "a user is deleted": {
    ...users,
    ask: (page) => button("Delete Habib Wardak")(page).click(),
    button: answer("Delete"),
    path: "admin/user/delete",
    done: text("User Deleted Successfully"),
    check: isAlone,
  },
  "users are imported": {
    ...users,
    ...importing(
      "full_name,username,email,roles,learner_class_codes,teacher_class_codes,password",
      'Nadia Amin,nadia,,"learner,teacher",Science-7-A-0326,,nadia-2026',
    ),
    path: "admin/users/import",
    done: text("User imported successfully"),
  },
  "a learner changes the class": {
    ...evening,
    fill: editHalima,
    // Choosing the new class only leads to a question; "Proceed" is the press that moves the
    // learner.
    async ask(page) {
      await page.getByRole("button", { name: "Migrate to" }).click();
      await button("Thursday evenings")(page).click();
    },
    button: answer("Proceed"),
    path: "learner/performance/migrate",
    done: text("Halima Sediqi has been successfully transferred to Thursday evenings"),
    check: isAlone,
  },
  "a learner leaves a class": {
    ...evening,
    fill: editHalima,
    ask: (page) => button("Unenroll")(page).click(),
    button: answer("Continue"),
    path: "user/signup/request/unenroll/class",
    done: text("User Updated Successfully"),
    check: isAlone,
  },
  "a class is added": {
    ...classes,
    async fill(page) {
      await button("Add Class")(page).click();
      await choose(page, "Grade", "option", "5");
      await choose(page, "Subject", "option", "Science");
      await type(page, { Section: "C" });
      // Both dates are picked from the calendar that opens at the click, so the class starts and
      // ends today and the test holds on any day.
      for (const name of ["Start Date", "End Date"]) {
        await page.getByRole("textbox", { name }).click();
        await page.locator(".open .today").click();
      }
    },
    button: button("Save Changes"),
    path: "admin/classes/add",
    done: text("Class Added Successfully"),
  },
  "a class is deleted": {
    ...classes,
    async ask(page) {
      await button("Delete Pashto-7-A-0326")(page).click();
      // The dialog wants the code of the class typed in before "Delete" is pressed.
      await page.getByRole("dialog").getByRole("textbox").fill("Pashto-7-A-0326");
    },
    button: answer("Delete"),
    path: "admin/classes/delete",
    done: text("Class Deleted Successfully"),
    check: isAlone,
  },
  "classes are imported": {
    ...classes,
    ...importing(
      "grade;subject;section;alias;start_date;end_date;is_active",
      '5;Science;C;"Plants; animals";2026-03-21;2026-12-15;1',
    ),
    path: "admin/classes/import",
    // The alias has a semicolon within quotes, in a file whose columns are parted by semicolons.
    // Only if the quotes are respected does it arrive as one value.
    done: (page) => page.getByText("Plants; animals"),
  },
  "a school administrator's campus is added": {
    ...ownCampuses,
    async fill(page) {
      await page.getByRole("button", { name: "Create New Campus" }).click();
      // The content is plain text; only the file's name and type say that it is a picture.
      await upload(page, "logo.png", "image/png", "a picture");
      await type(page, { "Campus Name": "Paghman", "Campus Address": "1 Garden Road" });
      await type(page, { "Contact No.": "0300 1234567" });
    },
    button: button("Create New Campus"),
    path: "admin/institution/add",
    done: text("Successfully created campus"),
  },
  "a school administrator's campus is changed": {
    ...ownCampuses,
    async fill(page) {
      await button("Edit Herat Girls & Boys School")(page).click();
      await type(page, { "Campus Name": "Herat School" });
    },
    button: button("Save Changes"),
    path: "admin/institution/update",
    isChange: true,
    done: button("Herat School"),
    // Going back opens the form again, which has to show the new name and not a kept copy of the
    // old one.
    async check(page) {
      await page.goBack();
      await expect(page.getByRole("textbox", { name: "Campus Name" })).toHaveValue("Herat School");
    },
  },
  "a school administrator's campus is deleted": {
    ...ownCampuses,
    fill: (page) => button("Edit Herat Girls & Boys School")(page).click(),
    ask: (page) => button("Delete")(page).click(),
    button: answer("Delete"),
    path: "admin/institution/delete",
    done: text("Successfully deleted campus"),
    // Going back would lead to the form of a campus that is gone, so the list has to be the page
    // that appears.
    async check(page) {
      await page.goBack();
      await expect(page).toHaveURL(ownCampuses.address);
    },
  },
  "a campus is added": {
    ...campuses,
    async fill(page) {
      await button("Add Campus")(page).click();
      await type(page, { "Campus Name": "Paghman School", "Contact Number": "0300 1234567" });
      await type(page, {
        "Contact Email Address": "office@paghman.test",
        Address: "1 Garden Road",
      });
      await choose(page, "School Family", "option", "City Schools");
      await choose(page, "City", "option", "Quetta");
      // One option whose name joins two roles, not two choices.
      await choose(page, "CMS ROLES", "option", "Content Developer and Content Reviewer");
    },
    button: button("Save Changes"),
    path: "superadmin/institution/add",
    done: text("Campus Added Successfully"),
  },
  "a campus's switch for authors is turned": {
    ...campuses,
    async fill(page) {
      await edit(page, "Herat");
      // A click turns the switch whatever its state, so the deed doesn't depend on how the campus
      // starts out.
      await page.getByRole("switch", { name: "Enable Master" }).click();
    },
    button: button("Save Changes"),
    path: "institution/update",
    isChange: true,
    done: text("Campus Updated Successfully"),
  },
  "an administrator is added": {
    ...campuses,
    fill: describeNadia,
    button: button("Save Changes"),
    path: "superadmin/user/add",
    done: text("Admin Added Successfully"),
  },
  "an administrator is deleted": {
    ...campuses,
    // Adds Nadia first, so that the campus still has an administrator when Laila is deleted.
    async fill(page) {
      await describeNadia(page);
      await button("Save Changes")(page).click();
    },
    button: button("Delete Laila Karimi"),
    path: "superadmin/user/delete",
    done: text("Admin Deleted Successfully"),
    // Nadia has to be left in the list, and her own button has to be ready for use again.
    check: (page) => expect(button("Delete Nadia Amin")(page)).toBeEnabled(),
  },
});
