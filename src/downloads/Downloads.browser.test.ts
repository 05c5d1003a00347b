/*
 * Checks that the question whether to cancel a download goes away once that download has
 * completed.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { EnumDownloadStatus } from "../core/enums";
import { downloadsStore } from "../core/stores";
import Downloads from "./Downloads.svelte";

const { IN_PROGRESS, COMPLETED } = EnumDownloadStatus;
const course = { course_id: 71, content_ids: [], content_types: ["video"], grade: "7" };
const download = (status: number) => [
  { id: 1, status, courses: [{ ...course, subject: "Science" }], date: "2026-05-10T08:00:00" },
];

test("a download that ends while its end is in question can't be cancelled any more", async () => {
  // The store is filled before rendering, so the page starts with a download that can still be
  // cancelled.
  downloadsStore.set(download(IN_PROGRESS));
  render(Downloads);
  await page.getByRole("button", { name: "Cancel" }).click();
  await expect.element(page.getByRole("button", { name: "Yes" })).toBeVisible();
  // The same record comes back as completed while the question is open. Its title must stay on the
  // page, but "Yes" must go, since nothing is left to cancel.
  downloadsStore.set(download(COMPLETED));
  await expect.element(page.getByText("Science Grade (7)")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Yes" })).not.toBeInTheDocument();
});
