/*
 * Presses the buttons of a page title in turn and compares the names of all events raised with one
 * expected list, so an event too many fails as much as a missing one.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { DELETE_FROM_OFFLINE, DOWNLOAD_ALL_LESSONS, IMPORT } from "../core/events";
import PageTitle from "./PageTitle.svelte";

test("each button raises its own event, and no other", async () => {
  const onevent = vi.fn();
  const screen = render(PageTitle, {
    isBackVisible: true,
    primaryBtnSpecs: { isVisible: true, text: "Download", action: DOWNLOAD_ALL_LESSONS },
    secondaryBtnSpecs: { isVisible: true, text: "Delete", action: DOWNLOAD_ALL_LESSONS },
    importBtnSpecs: { isVisible: true, text: "Import", action: IMPORT, disabled: true },
    exportBtnSpecs: { text: "Export" },
    onevent,
  });
  const press = (name: string) => screen.getByRole("button", { name, exact: true }).click();
  await press("Go back");
  await press("Download");
  await press("Delete");
  await press("More");
  await press("Import Lessons");
  await screen.rerender({
    secondaryBtnSpecs: { isVisible: true, text: "Delete", action: DELETE_FROM_OFFLINE },
  });
  await press("Delete");
  // Six presses give four events. More raises none, and Download and the first press on Delete,
  // which share an action until the rerender, give only one between them.
  expect(onevent.mock.calls.map(([{ name }]) => name)).toEqual([
    "GO_BACK",
    "DOWNLOAD_ALL_LESSONS",
    "IMPORT",
    "DELETE_FROM_OFFLINE",
  ]);
  // The export button has no isVisible, so it must not be there.
  expect(screen.getByText("Export").elements()).toHaveLength(0);
});
