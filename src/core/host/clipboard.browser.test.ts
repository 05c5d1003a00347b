import { afterEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { copyText } from "./clipboard";

afterEach(() => {
  vi.restoreAllMocks();
  document.body.replaceChildren();
});

test("a page without a clipboard of its own copies all the same", async () => {
  vi.spyOn(navigator, "clipboard", "get").mockReturnValue(undefined as never);
  const field = document.createElement("input");
  const button = document.createElement("button");
  document.body.append(button, field);
  const copied = new Promise<boolean>((resolve) =>
    button.addEventListener("click", () => resolve(copyText("class-7"))),
  );
  await userEvent.click(button);
  expect(await copied).toBe(true);
  expect(document.activeElement).toBe(button);
  field.focus();
  await userEvent.paste();
  expect(field.value).toBe("class-7");
});

test("a refused copy is told", async () => {
  vi.spyOn(navigator, "clipboard", "get").mockReturnValue(undefined as never);
  vi.spyOn(document, "execCommand").mockReturnValue(false);
  expect(await copyText("class-7")).toBe(false);
});
