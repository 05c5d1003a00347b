import { get } from "svelte/store";
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { holdReplies } from "../../core/server/replies.fixture";
import { routerStore } from "../../core/stores";
import CampusAdminClasses from "./CampusAdminClasses.svelte";

test.each([
  ["Cancel", "/campus-admin/classes"],
  ["Resume", "/campus-admin/downloads"],
])("an unfinished download is asked about once: %s", async (answer, address) => {
  holdReplies();
  history.replaceState(null, "", "/campus-admin/classes");
  const others = { is_unenrolled_students: true };
  routerStore.set({ ...others, isShowResumePopup: true, downloadId: 5, resumeDownloadclassId: 3 });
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
