import { get } from "svelte/store";
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { EnumDownloadStatus } from "../../core/enums";
import { holdReplies } from "../../core/server/replies.fixture";
import { downloadsStore, routerStore } from "../../core/stores";
import CampusAdminClasses from "./CampusAdminClasses.svelte";

const { PAUSE, CANCEL } = EnumDownloadStatus;

test.each([
  ["Cancel", "/campus-admin/classes"],
  ["Resume", "/campus-admin/downloads"],
])("an unfinished download is asked about once: %s", async (answer, address) => {
  holdReplies();
  history.replaceState(null, "", "/campus-admin/classes");
  const others = { is_unenrolled_students: true };
  routerStore.set({ ...others, isShowResumePopup: true, downloadId: 5, resumeDownloadclassId: 3 });
  downloadsStore.set([{ id: 5, status: PAUSE, courses: [] }]);
  render(CampusAdminClasses);
  await page.getByRole("dialog").getByRole("button", { name: answer }).click();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  expect(location.pathname).toBe(address);
  expect(get(routerStore)).toEqual({
    ...others,
    isShowResumePopup: false,
    downloadId: 0,
    resumeDownloadclassId: 0,
  });
});

test("nobody is asked about a download that was cancelled meanwhile", async () => {
  holdReplies();
  routerStore.set({ isShowResumePopup: true, downloadId: 5 });
  downloadsStore.set([{ id: 5, status: PAUSE, courses: [] }]);
  render(CampusAdminClasses);
  await expect.element(page.getByRole("dialog")).toBeVisible();
  downloadsStore.set([{ id: 5, status: CANCEL, courses: [] }]);
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
});
