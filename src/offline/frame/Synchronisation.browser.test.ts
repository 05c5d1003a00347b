import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { API_SERVICE } from "../../core/server/service";
import { OFFLINE_TOKEN } from "../../core/constants";
import { EnumDownloadStatus } from "../../core/enums";
import { downloadsStore, setUserStore, syncDownloadStore } from "../../core/stores";
import { deviceData } from "../device-data";
import Synchronisation from "./Synchronisation.svelte";

const request = vi.spyOn(API_SERVICE, "request");
const synchronise = vi.spyOn(deviceData, "syncContentService");
const isClockValid = (is_valid: boolean) =>
  request.mockResolvedValueOnce({ error_code: 0, data: { is_valid } as never });

beforeEach(() => {
  request.mockReset();
  synchronise.mockReset().mockResolvedValue();
  vi.spyOn(console, "error").mockImplementation(() => {});
  setUserStore({ user_id: 7, auth_token: "known" });
});

test("the overlay ends with the synchronisation, which waits for the right time", async () => {
  const screen = render(Synchronisation);
  isClockValid(false);
  await screen.component.start();
  await expect.element(screen.getByText("Incorrect System Time Detected")).toBeVisible();
  expect(synchronise).not.toHaveBeenCalled();

  let end = () => {};
  synchronise.mockReturnValue(new Promise((resolve) => (end = resolve)));
  isClockValid(true);
  await screen.getByRole("button", { name: "Sync Again" }).click();
  await expect.element(screen.getByText("The synchronization is in progress")).toBeVisible();
  syncDownloadStore.set({ syncDownloadData: { size: 2, totalDownloadSize: 8 } });
  await expect.element(screen.getByRole("status")).toHaveTextContent("Please wait. 25%");
  end();
  await expect.element(screen.getByRole("status")).not.toBeInTheDocument();
});

test("while a download runs the results alone go, which is said where there were any", async () => {
  downloadsStore.set([{ id: 1, courses: [], status: EnumDownloadStatus.IN_PROGRESS }]);
  const screen = render(Synchronisation);
  const send = vi.spyOn(deviceData, "sendResults");
  for (const isAny of [false, true]) {
    isClockValid(true);
    send.mockResolvedValueOnce(isAny);
    await screen.component.start();
    expect(document.body.textContent!.includes("The results were sent")).toBe(isAny);
  }
  expect(synchronise).not.toHaveBeenCalled();
  downloadsStore.set([]);
});

test("saved credentials that the server refuses end it with a message", async () => {
  setUserStore({ user_id: 7, auth_token: OFFLINE_TOKEN });
  vi.spyOn(deviceData, "getUserCredentails").mockResolvedValue({ username: "mina", pwd: "old" });
  const screen = render(Synchronisation);
  isClockValid(true);
  request.mockResolvedValueOnce({ error_code: -1, data: {} as never });
  await screen.component.start();
  await expect.element(screen.getByRole("status")).not.toBeInTheDocument();
  expect(document.body.textContent).toContain("Data sync failed.");
  expect(synchronise).not.toHaveBeenCalled();
});
