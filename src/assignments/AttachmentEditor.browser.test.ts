import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { page, userEvent } from "vitest/browser";
import type { Attachment } from "../core/records";
import { API_SERVICE } from "../core/server/service";
import AttachmentEditor from "./AttachmentEditor.svelte";

const file = (name: string) => new File(["a"], name, { type: "application/pdf" });
const titles = (attachments: Attachment[]) => attachments.map(({ title }) => title);

function show(attachments: Attachment[]) {
  const props = { attachments, onchange: (changed: Attachment[]) => void set(changed) };
  const screen = render(AttachmentEditor, props);
  const set = (changed: Attachment[]) => screen.rerender({ attachments: (attachments = changed) });
  return () => titles(attachments);
}

test("a link that leads nowhere or is there already stays in its dialog", async () => {
  const held = show([{ type: "pdf", url: "/files/plan.pdf", title: "plan.pdf" }]);
  await page.getByRole("button", { name: "Add Attachments" }).click();
  await page.getByRole("button", { name: "Add Url" }).click();
  const field = page.getByRole("textbox", { name: "Link" });
  const add = page.getByRole("button", { name: "Add Link" });

  await field.fill("javascript:alert(1)//https://a.test/b");
  await add.click();
  await expect.element(page.getByText("Please add link to continue").first()).toBeVisible();
  await field.fill("https://b.test/plan.pdf?v=2");
  await add.click();
  await expect.element(page.getByText("The link has already been added").first()).toBeVisible();
  await field.fill("b.test/other");
  await add.click();
  await expect.element(field).not.toBeInTheDocument();
  expect(held()).toEqual(["other", "plan.pdf"]);
  const shown = [...document.querySelectorAll(".sattachmenttile a")];
  expect(shown.map((link) => link.textContent?.trim())).toEqual(["plan.pdf", "other"]);

  await page.getByRole("button", { name: "Remove" }).first().click();
  await page.getByRole("button", { name: "Delete" }).click();
  await expect.poll(held).toEqual(["other"]);
});

test("files that were lost on the way are sent again when the line is back, each of them once", async () => {
  const request = vi.spyOn(API_SERVICE, "request").mockRejectedValue(new Error("no line"));
  const held = show([]);
  const chooser = document.querySelector(".sattachmenteditor [type=file]")!;
  const days = Array.from({ length: 11 }, (_, day) => `day ${day + 1}.pdf`);
  await userEvent.upload(chooser, days.slice(0, 10).map(file));
  await expect.element(page.getByText("day 9.pdf, day 10.pdf")).toBeVisible();
  await userEvent.upload(chooser, [file("day 1.pdf"), file("day 11.pdf")]);
  await expect.element(page.getByText("day 10.pdf, day 1.pdf, day 11.pdf")).toBeVisible();
  expect(held()).toEqual([]);

  request.mockImplementation(async ({ params }) => {
    const { name } = params.file as File;
    return { error_code: 0, data: { file_path: `/files/${encodeURIComponent(name)}` } } as never;
  });
  dispatchEvent(new Event("online"));
  await expect.poll(() => held().toSorted()).toEqual(days.toSorted());
  await expect.element(page.getByText("Not uploaded yet:")).not.toBeInTheDocument();
});
