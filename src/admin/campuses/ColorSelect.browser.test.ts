import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { page, userEvent } from "vitest/browser";
import ColorSelect from "./ColorSelect.svelte";

function show(value: string) {
  const onevent = vi.fn();
  render(ColorSelect, { labelText: "Ground", action: "ground", value, onevent });
  return {
    field: page.getByRole("combobox", { name: "Ground" }),
    told: () => onevent.mock.lastCall?.[0].detail,
  };
}

test.each([
  ["#05B027", "#05b027"],
  ["05b", "#0055bb"],
  ["FF000080", "#ff0000"],
  ["hsv(120, 100%, 100%)", "#00ff00"],
  ["", "#000000"],
])("the colour %o is told at once as %s", async (value, hex) => {
  await expect.poll(show(value).told).toBe(hex);
});

test("a colour is typed, or picked by keyboard, and what is no colour changes nothing", async () => {
  const { field, told } = show("#00ff00");
  await field.click();
  await userEvent.keyboard("red");
  expect(told()).toBe("#ff0000");
  await expect.element(field).toHaveValue("red");
  await userEvent.keyboard("dish");
  expect(told()).toBe("#ff0000");

  const square = page.getByRole("slider", { name: "Saturation and brightness" });
  await userEvent.tab();
  await expect.element(square).toHaveFocus();
  await userEvent.keyboard("{ArrowDown}{ArrowLeft}");
  expect(told()).toBe("#fa0505");
  await userEvent.keyboard("{Escape}");
  await expect.element(field).toHaveFocus();
  await expect.element(square).not.toBeInTheDocument();
  await userEvent.keyboard("{Enter}");
  await expect.element(square).toBeVisible();
});

test("a drag beyond the square's corner gives the corner's colour", async () => {
  const { field, told } = show("#00ff00");
  await field.click();
  const square = page.getByRole("slider", { name: "Saturation and brightness" }).element();
  const { left, top } = square.getBoundingClientRect();
  vi.spyOn(square, "setPointerCapture").mockReturnValue();
  vi.spyOn(square, "hasPointerCapture").mockReturnValue(true);
  const at = (type: string, clientX: number, clientY: number, button = 0) =>
    square.dispatchEvent(
      new PointerEvent(type, { clientX, clientY, button, isPrimary: true, bubbles: true }),
    );
  at("pointerdown", left + 5, top + 5, 2);
  expect(told()).toBe("#00ff00");
  at("pointerdown", left + 5, top + 5);
  at("pointermove", left - 900, top - 900);
  await expect.poll(told).toBe("#ffffff");
});
