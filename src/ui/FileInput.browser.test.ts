/*
 * Uploads one file per case and checks that onChange is called once for a file that is taken and
 * not at all for a refused one, which brings up the allowed types instead.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { page, userEvent } from "vitest/browser";
import FileInput from "./FileInput.svelte";

// The name 1000023 has no extension, so only its type image/jpeg can match the list.
test.each([
  ["photo.JPG", "image/jpeg", ".jpg, .jpeg, .png", true],
  ["1000023", "image/jpeg", ".jpg, .jpeg, .png", true],
  ["plan.pdf", "application/pdf", ".jpg, .jpeg, .png", false],
  ["notes.txt", "text/plain", "image/*, application/*", true],
])("%s as %s, where %s is offered", async (name, type, allowedFileType, isTaken) => {
  const onChange = vi.fn();
  const { container } = render(FileInput, { allowedFileType, onChange });
  await userEvent.upload(container.querySelector("input")!, new File(["x"], name, { type }));
  expect(onChange).toHaveBeenCalledTimes(Number(isTaken));
  const refusal = page.getByText("Allowed file type: .jpg, .jpeg, .png");
  if (!isTaken) await expect.element(refusal).toBeVisible();
});
