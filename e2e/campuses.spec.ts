/*
 * Follows campuses from the list to their users, for an administrator of all campuses and for a
 * school administrator. The first test opens a campus in windows of its own and checks what each
 * window keeps. The other two fill in a form with something missing first, then complete it, and
 * go on to add a user to the campus they have just made. Those later steps rely on the campus
 * having been saved.
 */
import { expect, test } from "./school";
import { openAs, signIn } from "./people";

test("an administrator works as a campus's own administrator in a window beside the list", async ({
  page,
}) => {
  await openAs(page, "admin", "/admin/campuses");
  await page.getByRole("textbox", { name: "Search" }).fill("herat");
  await page.getByRole("button", { name: "Search" }).click();
  // Each row has one header, so a count of one shows that the list has been narrowed before a
  // campus is opened from it.
  await expect(page.getByRole("rowheader")).toHaveCount(1);

  // Opens the campus from the list and gives back its window. The wait starts before the press,
  // and each call yields a new window.
  const open = async () => {
    const window = page.waitForEvent("popup");
    await page.getByRole("button", { name: "Open Herat" }).click();
    return window;
  };
  const campus = await open();
  await expect(campus.getByRole("heading", { name: "Herat Girls & Boys School" })).toBeVisible();
  await expect(campus.getByRole("link", { name: "Users" })).toBeVisible();
  // url() answers at once and doesn't wait, so it is read after the campus's page is in sight.
  expect(campus.url()).not.toContain("jwt");

  // What is looked for there stays there, and the next campus begins without it.
  const search = campus.getByRole("textbox", { name: "Search" });
  await campus.getByRole("link", { name: "Users" }).click();
  await search.fill("zarmina");
  await campus.getByRole("button", { name: "Search" }).click();
  // The reload empties the page's memory, so the search has to come back from somewhere that
  // outlives it.
  await campus.reload();
  await expect(search).toHaveValue("zarmina");
  // The same campus is opened again while the first window still holds "zarmina". An empty search
  // here shows that the term is not shared between windows.
  const next = await open();
  await next.getByRole("link", { name: "Users" }).click();
  await expect(next.getByRole("textbox", { name: "Search" })).toHaveValue("");

  await page.reload();
  await expect(page.getByRole("button", { name: "Mina Azizi" })).toBeVisible();
  // The list has kept its own term too: neither the reload nor the searches in the other windows
  // have changed it.
  await expect(page.getByRole("textbox", { name: "Search" })).toHaveValue("herat");
});

test("a new campus is kept with its new school family, and gets an administrator", async ({
  page,
}) => {
  await openAs(page, "admin", "/admin/campuses");
  await page.getByRole("button", { name: "Add Campus" }).click();
  const name = page.getByRole("textbox", { name: "Campus Name" });
  // Under the header nobody would see what is wrong.
  await name.evaluate((field) => scrollBy(0, field.getBoundingClientRect().top));
  await page.getByRole("button", { name: "Save Changes" }).click();
  await expect(page.getByText("Campus Name is required")).toBeVisible();
  // Asks the browser which element lies on top at a point inside the field, 9 pixels from its left
  // edge and halfway down. For a field at x 20, y 100 and 40 high that is the point 29, 120.
  // Anything but the field itself counts as covered, also null, which comes back when the point is
  // outside the window.
  const isCovered = await name.evaluate((field) => {
    const { x, y, height } = field.getBoundingClientRect();
    return document.elementFromPoint(x + 9, y + height / 2) !== field;
  });
  // A plain value is compared once and not tried again, so the message above is awaited before the
  // field is measured.
  expect(isCovered).toBe(false);

  // Picks from a combobox by the option's full name. The parameter called name hides the locator
  // of the same name above.
  const choose = async (name: string, option: string) => {
    await page.getByRole("combobox", { name }).click();
    await page.getByRole("option", { name: option, exact: true }).click();
  };
  await name.fill("Paghman School");
  await page.getByRole("textbox", { name: "Contact Number" }).fill("0300 1234567");
  await page.getByRole("textbox", { name: "Contact Email" }).fill("office@paghman.test");
  await page.getByRole("textbox", { name: "Address", exact: true }).fill("1 Garden Road");
  // Not done with choose, because the family is new: its name has to be typed into the search
  // before there is an option to pick.
  await page.getByRole("combobox", { name: "School Family" }).click();
  await page.getByRole("textbox", { name: "Search" }).first().fill("Mountain Schools");
  await page.getByRole("option", { name: "Mountain Schools" }).click();
  await choose("City", "Quetta");
  await choose("CMS ROLES", "Content Developer and Content Reviewer");
  // check() leaves the switch on whatever its state was, where a click would turn it over.
  await page.getByRole("switch", { name: "Enable Exam Mode" }).check();
  await page.getByRole("button", { name: "Save Changes" }).click();

  // The form is opened anew, so the values below come from what was saved and not from what was
  // typed.
  await page.getByRole("button", { name: "Edit Paghman School" }).click();
  await expect(page.getByRole("combobox", { name: "School Family" })).toHaveText(
    "Mountain Schools",
  );
  await expect(page.getByRole("switch", { name: "Enable Exam Mode" })).toBeChecked();

  await page.getByRole("button", { name: "Add", exact: true }).click();
  await page.getByRole("textbox", { name: "Username" }).fill("nadia");
  await page.getByRole("textbox", { name: "Email" }).fill("nadia@school.test");
  await page.getByRole("textbox", { name: "Password" }).fill("nadia-2026");
  await page.getByRole("textbox", { name: "Full Name" }).fill("Nadia Amin");
  await page.getByRole("button", { name: "Save Changes" }).click();
  await expect(page.getByText("nadia@school.test")).toBeVisible();
  await page.getByRole("button", { name: "Delete Nadia" }).click();
  // Nadia was the one administrator added, so the list is empty once she is deleted.
  await expect(page.getByText("No data available")).toBeVisible();
});

test("a school administrator gives a new campus its first user, and comes back to its users", async ({
  page,
}) => {
  await signIn(page, "schooladmin");
  await page.getByRole("button", { name: "Create New Campus" }).click();
  await page.getByRole("textbox", { name: "Campus Name" }).fill("Paghman School");
  await page.getByRole("textbox", { name: "Contact No." }).fill("0300 1234567");
  await page.getByRole("textbox", { name: "Campus Address" }).fill("1 Garden Road");
  // The texts are all filled in and just the picture is lacking, so the message shows that the
  // picture is mandatory too.
  await page.getByRole("button", { name: "Create New Campus" }).click();
  await expect(page.getByText("All fields are mandatory").first()).toBeVisible();
  // The upload is a request of its own. Its answer is awaited before the form is sent again, or
  // the campus could be sent while the picture is still on its way. The wait is set up before the
  // file is chosen.
  const uploaded = page.waitForResponse(/file\/upload/);
  await page
    .locator("input[type=file]")
    .setInputFiles({ name: "logo.png", mimeType: "image/png", buffer: Buffer.from("a picture") });
  await uploaded;
  await page.getByRole("button", { name: "Create New Campus" }).click();

  await page.getByRole("button", { name: "Paghman School", exact: true }).click();
  await page.getByRole("tab", { name: "Users" }).click();
  await expect(page.getByText("No data found")).toBeVisible();
  const addUser = page.getByRole("button", { name: "Add User" });
  await addUser.click();
  // Stepping back from the form has to lead to the Users tab, or there would be no Add User button
  // for the next press.
  await page.goBack();
  await addUser.click();
  await page.getByRole("textbox", { name: "Username" }).fill("nadia");
  await page.getByRole("textbox", { name: "Password" }).fill("nadia-2026");
  await page.getByRole("textbox", { name: "Full Name" }).fill("Nadia Amin");
  await page.getByRole("combobox", { name: "ROLES" }).click();
  await page.getByRole("checkbox", { name: "Principal" }).click();
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "Save Changes" }).click();
  // Saving has to return to this tab as well, not to the one that a campus opens with.
  await expect(page.getByRole("tab", { name: "Users" })).toHaveAttribute("aria-selected", "true");
  await expect(page.getByRole("rowheader", { name: "Nadia Amin" })).toBeVisible();
});
