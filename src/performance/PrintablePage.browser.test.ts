import { createRawSnippet } from "svelte";
import { page } from "vitest/browser";
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { type Host, useHost } from "../core/host/host";
import PrintablePage from "./PrintablePage.svelte";

const text = (html: string) => createRawSnippet(() => ({ render: () => `<p>${html}</p>` }));

test("a PDF that could not be saved is told, and one returns from the paper by oneself", async () => {
  useHost({ save: () => Promise.reject(new Error("full")) } as Partial<Host> as Host);
  render(PrintablePage, {
    back: { text: "My Students", address: "/principal/students" },
    title: "Zarmina Rahimi",
    fileName: "Report.pdf",
    filters: text("Last 7 days"),
    of: [],
    children: text("Figures"),
  });
  await page.getByRole("button", { name: "Download as PDF" }).click();
  await expect.element(page.getByText("An unexpected error has occured")).toBeVisible();
  await expect.element(page.getByText("Last 7 days")).not.toBeInTheDocument();
  await page.getByRole("button", { name: "Return" }).click();
  await expect.element(page.getByText("Last 7 days")).toBeVisible();
});
