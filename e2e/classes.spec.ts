/*
 * Has administrators import, export, edit and delete classes, and checks the outcome in lists and
 * as the teacher sees it. Workbooks make a round trip: what is downloaded is read into memory by
 * readAll and uploaded again unchanged. Steps build on each other, so the classes that are
 * searched and deleted in the first test are those its import has brought in.
 */
import { expect, test } from "./school";
import { signIn } from "./people";

test("an administrator brings in classes as a workbook, takes one along and deletes it", async ({
  page,
}) => {
  await signIn(page, "campusadmin");
  await page.getByRole("link", { name: "Classes" }).click();

  await page.getByRole("button", { name: "Import" }).click();
  // The sample is uploaded just as it came, so it has to be a workbook that the import itself
  // accepts.
  const sample = page.waitForEvent("download");
  await page.getByRole("button", { name: "Download Sample" }).click();
  await page.getByLabel("Workbook").setInputFiles({
    name: "classes.xlsx",
    mimeType: "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet",
    buffer: await readAll(await (await sample).createReadStream()),
  });
  await page.getByRole("button", { name: "Upload" }).click();
  await expect(page.getByText("Class imported successfully").first()).toBeVisible();

  const search = page.getByRole("textbox", { name: "Class Code" });
  // Part of the code in small letters is enough: 5-a-0324 finds Mathematics-5-A-0324 and
  // Science-5-A-0324.
  await search.fill("5-a-0324");
  await search.press("Enter");
  await expect(page.getByText("Mathematics 5 Blue")).toBeVisible();

  const exported = page.waitForEvent("download");
  await page.getByRole("button", { name: "Export" }).click();
  expect((await exported).suggestedFilename()).toBe("classes_Bagh-e-Bala School.xlsx");

  await page.getByRole("button", { name: "Delete Mathematics-5-A-0324" }).click();
  const dialog = page.getByRole("dialog");
  // The code has to be typed letter for letter. Unlike the search, this field minds capitals, so a
  // small m is refused and nothing is deleted.
  await dialog.getByRole("textbox").fill("mathematics-5-a-0324");
  await dialog.getByRole("button", { name: "Delete" }).click();
  await expect(dialog.getByText("Invalid class code.")).toBeVisible();
  await dialog.getByRole("textbox").fill("Mathematics-5-A-0324");
  await dialog.getByRole("button", { name: "Delete" }).click();
  await expect(page.getByText("Class Deleted Successfully").first()).toBeVisible();
  await search.press("Enter");
  // Waiting for the other class first shows that the list has come. On an empty list that is still
  // loading, the check below would pass for the wrong reason.
  await expect(page.getByRole("rowheader", { name: "Science-5-A-0324" })).toBeVisible();
  await expect(page.getByText("Mathematics 5 Blue")).toBeHidden();
});

/**
 * Gathers a download's chunks in the order they arrive and joins them into one buffer, which is
 * empty if the stream is. The whole file is held in memory.
 */
async function readAll(stream: AsyncIterable<Buffer>) {
  const chunks: Buffer[] = [];
  for await (const chunk of stream) chunks.push(chunk);
  return Buffer.concat(chunks);
}

test("what an administrator makes of a class is what its teacher then finds", async ({
  page,
  browser,
}) => {
  await signIn(page, "campusadmin");
  await page.getByRole("link", { name: "Classes" }).click();
  await page.getByRole("button", { name: "Edit Science-7-A-0326" }).click();
  await expect(page.getByRole("combobox", { name: "Grade" })).toBeDisabled();
  await page.getByRole("textbox", { name: "Class Alias" }).fill("Morning science");
  await page.getByRole("button", { name: "Save Changes" }).click();
  await expect(page.getByText("Class Updated Successfully").first()).toBeVisible();
  // Nor does the browser's way back lead to a form that still has the old name.
  await page.goBack();
  // After the reload the alias can't come from the page's memory.
  await page.reload();
  await expect(page.getByText("Morning science")).toBeVisible();

  const storageState = await page.context().storageState();
  // This page gets a context of its own. It takes the cookies along but leaves localStorage
  // behind, so what the administrator's page kept there is not found by the teacher's. The base
  // address is read from the first page, so both talk to the same server.
  const other = await browser.newPage({
    baseURL: new URL(page.url()).origin,
    storageState: { cookies: storageState.cookies, origins: [] },
  });
  await signIn(other, "teacher");
  await other.getByRole("link", { name: "Classes" }).click();
  await expect(other.getByText("Morning science").first()).toBeVisible();
  // The page was made by hand, so it is closed by hand, and its context goes with it.
  await other.close();
});

test("what was exported of a campus can be imported again, whatever the campus is called", async ({
  page,
}) => {
  await signIn(page, "admin");
  const window = page.waitForEvent("popup");
  // The campus's name has an ampersand, which has a meaning of its own in the XML that a workbook
  // is made of.
  await page.getByRole("button", { name: "Open Zaranj Girls & Boys School" }).click();
  const campus = await window;
  await campus.getByRole("link", { name: "Classes" }).click();
  const exported = campus.waitForEvent("download");
  await campus.getByRole("button", { name: "Export" }).click();
  const file = await exported;
  await campus.getByRole("button", { name: "Import" }).click();
  // The file goes back under the name it was offered with, so a name taken from the campus must
  // not get in the way of the import either.
  await campus.getByLabel("Workbook").setInputFiles({
    name: file.suggestedFilename(),
    mimeType: "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet",
    buffer: await readAll(await file.createReadStream()),
  });
  await campus.getByRole("button", { name: "Upload" }).click();
  await expect(campus.getByText("Class imported successfully").first()).toBeVisible();
});
