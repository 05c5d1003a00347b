/*
 * Drives a printable page through a failed save: the button opens the paper view, the host's save
 * is refused, the error is told, and Return brings back the filters that the paper leaves out.
 */
import { createRawSnippet } from "svelte";
import { page } from "vitest/browser";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { type Host, useHost } from "../core/host/host";
import PrintablePage from "./PrintablePage.svelte";

const text = (html: string) => createRawSnippet(() => ({ render: () => `<p>${html}</p>` }));

test("a PDF that could not be saved is told, and one returns from the paper by oneself", async () => {
  let fail: (failure: Error) => void;
  // The promise stays open until the test rejects it, which gives time to see that Return is
  // disabled during the save.
  const save = vi.fn(() => new Promise<string>((_, reject) => (fail = reject)));
  useHost({ save } as Partial<Host> as Host);
  render(PrintablePage, {
    back: { text: "My Students", address: "/principal/students" },
    title: "Zarmina Rahimi",
    fileName: "Report.pdf",
    filters: text("Last 7 days"),
    of: [],
    children: text("Figures"),
  });
  await page.getByRole("button", { name: "Download as PDF" }).click();
  const back = page.getByRole("button", { name: "Return" });
  await expect.element(back).toHaveAttribute("aria-disabled");
  // The variable fail is set only once save has been called, so calling it earlier would throw.
  await vi.waitFor(() => expect(save).toHaveBeenCalled());
  fail!(new Error("full"));
  await expect.element(page.getByText("An unexpected error has occured")).toBeVisible();
  await expect.element(page.getByText("Last 7 days")).not.toBeInTheDocument();
  await back.click();
  await expect.element(page.getByText("Last 7 days")).toBeVisible();
});
