/*
 * Opens a learner's certificate from the cert_id in an address, reads it in its viewer and then
 * looks into the PDF that is saved from it.
 */
import { readFile } from "node:fs/promises";
import { expect, test } from "./school";
import { openAs } from "./people";

test("a certificate opens from its link and is saved as PDF", async ({ page }) => {
  await openAs(page, "learner", "/learner/settings?cert_id=2");
  const viewer = page.getByRole("dialog", { name: "Grade 7 - Physics (Pashto)" });
  await expect(viewer.getByText("Score: 92%")).toBeVisible();
  const certificate = page.frameLocator("#certificate-iframe");
  await expect(certificate.getByText("Zarmina Rahimi")).toBeVisible();
  await expect(certificate.getByText("د سند بار کول")).toBeHidden();

  const download = page.waitForEvent("download");
  await viewer.getByRole("button", { name: "Download" }).click();
  expect((await download).suggestedFilename()).toBe("certificate.pdf");
  // latin1 turns each byte into one character, so a binary file can be searched as text without
  // loss. The picture is saved at twice its size, 900 by 600 becoming 1800 by 1200, and a second
  // picture would add an entry and fail the comparison.
  const file = await readFile(await (await download).path(), "latin1");
  // One picture of the whole certificate, which is 900 pixels wide and 600 high.
  expect(file.match(/\/Width \d+\/Height \d+/g)).toEqual(["/Width 1800/Height 1200"]);

  // Closing the viewer has to leave the other certificates in sight.
  await page.keyboard.press("Escape");
  await expect(page.getByText("Mathematics (Dari)")).toBeVisible();
});
