/*
 * Types, fills and clicks in a rendered Input and checks what it reports through onevent. The
 * helper plays the page: it keeps the value of every INPUT_CHANGE and hands it back as a prop, so
 * a test sees the whole round trip. Most tests first wait until readonly is gone, since the field
 * can't be filled before.
 */
import { userEvent } from "vitest/browser";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { INPUT_CHANGE, TOGGLE_POST_MODAL, type UiEvent } from "../core/events";
import Input from "./Input.svelte";

/** A page that keeps what the field reports. */
function open(props: Partial<Parameters<typeof render<typeof Input>>[1]>) {
  const values: unknown[] = [];
  const screen = render(Input, {
    labelText: "Marks",
    name: "marks",
    ...props,
    onevent({ name, detail }: UiEvent) {
      if (name !== INPUT_CHANGE) return;
      const { v } = detail;
      values.push(v);
      void screen.rerender({ value: v });
    },
  });
  return { field: screen.getByLabelText("Marks"), values };
}

test("a browser can fill nothing in at first, but whoever is in the field can type", async () => {
  const { field, values } = open({});
  await expect.element(field).toHaveAttribute("readonly");
  // Nothing waits for readonly to go here: the focus that Tab brings must be enough for the first
  // letter to count.
  await userEvent.keyboard("{Tab}learner");
  expect(values.at(-1)).toBe("learner");
});

test("reports no more than the most, also when the page holds the most already", async () => {
  const { field, values } = open({ type: "number", max: 99, value: 99 });
  await expect.element(field).not.toHaveAttribute("readonly");
  await field.fill("100");
  await expect.element(field).toHaveValue(99);
  // 100 is cut to 99, which the page holds already, so handing it back would change nothing and
  // leave 100 in the field. The 0 reported before it makes the 99 a change again.
  expect(values).toEqual([0, 99]);
  await field.fill("98");
  expect(values).toEqual([0, 99, "98"]);
});

test("a number can be typed in the digits of Pashto and Dari", async () => {
  const { field, values } = open({ type: "number" });
  await expect.element(field).not.toHaveAttribute("readonly");
  await field.click();
  // The three digits come from three sets, Persian, Arabic and Latin, and each is reported in
  // Latin form.
  await userEvent.keyboard("۲٠5");
  expect(values).toEqual(["2", "20", "205"]);
});

test("a box says what was ticked, but the page alone decides", async () => {
  const heard: boolean[] = [];
  const { field, values } = open({
    type: "checkbox",
    value: "yes",
    checked: false,
    onChange: ({ target }) => void heard.push((target as HTMLInputElement).checked),
  });
  await field.click();
  // The page hands back only the value and leaves the checked prop false, so the tick must go
  // again although onChange has seen it.
  await expect.element(field).not.toBeChecked();
  expect(values).toEqual(["yes"]);
  expect(heard).toEqual([true]);
});

test("a field that only opens something is pressed by mouse and keyboard", async () => {
  const onevent = vi.fn();
  const screen = render(Input, { placeholder: "Write a post", isReadOnly: true, onevent });
  await screen.getByPlaceholder("Write a post").click();
  await userEvent.keyboard("{Enter}");
  const presses = onevent.mock.calls.filter(([{ name }]) => name === TOGGLE_POST_MODAL);
  expect(presses).toHaveLength(2);
});

test("a telephone number can be typed in the digits of every keyboard, also in its middle", async () => {
  const { field, values } = open({ type: "tel" });
  await expect.element(field).not.toHaveAttribute("readonly");
  await field.click();
  await userEvent.keyboard("۷٠5{ArrowLeft}۱۲");
  // The caret stands before the 5 when 1 and 2 are typed: 705, 7015, 70125. Had it jumped to the
  // end after the 1, the result would be 70152.
  expect(values.at(-1)).toBe("70125");
});
