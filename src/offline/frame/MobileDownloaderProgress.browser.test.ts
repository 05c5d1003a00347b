import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { EnumDownloadStatus } from "../../core/enums";
import { downloadsStore } from "../../core/stores";
import { cancelDownload, pauseDownload, updateDownloadStatus } from "../download-control";
import MobileDownloaderProgress from "./MobileDownloaderProgress.svelte";

const { CANCEL, IN_PROGRESS } = EnumDownloadStatus;

vi.mock("../download-control", { spy: true });
vi.mock("../../core/constants", async (original) => ({
  ...(await original<object>()),
  RESUME_DELAY_TIME: 300,
}));

const download = { courses: [], date: "", progress: 450, total: 1000 };

test("a pause is made sure of, unless the download has gone on meanwhile", async () => {
  downloadsStore.set([{ ...download, id: 5, status: IN_PROGRESS, percentage: 45 }]);
  const screen = render(MobileDownloaderProgress);
  const pause = screen.getByRole("button", { name: "Pause Download" });
  const resume = screen.getByRole("button", { name: "Resume Download" });

  await pause.click();
  await expect.element(resume).toBeVisible();
  expect(pauseDownload).toHaveBeenCalledTimes(2);

  // A download that is gone on with counts anew.
  downloadsStore.set([{ ...download, id: 5, status: IN_PROGRESS, percentage: 0 }]);
  await expect.element(screen.getByText("45%")).toBeVisible();
  await pause.click();
  updateDownloadStatus(IN_PROGRESS, 5);
  await expect.element(pause).toBeVisible();
  expect(pauseDownload).toHaveBeenCalledTimes(3);

  vi.mocked(cancelDownload).mockResolvedValue();
  await screen.getByRole("button", { name: "Cancel Download" }).click();
  await screen.getByRole("button", { name: "Yes" }).click();
  expect(cancelDownload).toHaveBeenCalledExactlyOnceWith(CANCEL, 5, true);
});
