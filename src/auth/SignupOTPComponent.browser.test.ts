import { userEvent } from "vitest/browser";
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { Signal } from "../core/signal.svelte";
import SignupOTPComponent from "./SignupOTPComponent.svelte";

/** The boxes beside a field from which codes are copied. */
function open(otpValue = "") {
  const code = new Signal(otpValue);
  const screen = render(SignupOTPComponent, {
    get otpValue() {
      return code.value;
    },
    set otpValue(value) {
      code.value = value;
    },
  });
  const boxes = screen.getByRole("textbox").elements() as HTMLInputElement[];
  return {
    code,
    shown: () => boxes.map(({ value }) => value || "_").join(""),
    focused: () => boxes.indexOf(document.activeElement as HTMLInputElement),
    paste(text: string, place: number) {
      const clipboardData = new DataTransfer();
      clipboardData.setData("text", text);
      boxes[place].focus();
      boxes[place].dispatchEvent(new ClipboardEvent("paste", { clipboardData, cancelable: true }));
    },
  };
}

test("typing leads from box to box, and Backspace back", async () => {
  const { code, shown, focused } = open();
  await userEvent.keyboard("1a۲-3");
  expect([shown(), focused(), code.value]).toEqual(["123___", 3, "123"]);
  await userEvent.keyboard("{Backspace}{Backspace}9");
  expect([shown(), focused(), code.value]).toEqual(["19____", 2, "19"]);
});

test.each(["{ArrowLeft}", "{ArrowRight}"])("after %s a digit replaces the old one", async (key) => {
  const { code, paste } = open();
  paste("123456", 0);
  await userEvent.keyboard(`${key}7`);
  expect(code.value).toBe("123457");
});

test.each([
  ["1 2-3 45 678", 3, "123456", 5],
  ["777", 5, "777789", 2],
  ["no code", 4, "456789", 4],
])("%j pasted into box %i gives %s", async (text, place, expected, focus) => {
  const { code, shown, focused, paste } = open("456789");
  await expect.poll(shown).toBe("456789");
  paste(text, place);
  await expect.poll(shown).toBe(expected);
  expect([code.value, focused()]).toEqual([expected, focus]);
});

test("a code that the device fills into the first box is spread", async () => {
  const { code, shown } = open("12");
  await userEvent.fill(document.querySelector("[autocomplete=one-time-code]")!, "123456");
  expect([shown(), code.value]).toEqual(["123456", "123456"]);
});

test("the page fills and empties the boxes", async () => {
  const { code, shown } = open();
  code.value = "123456";
  await expect.poll(shown).toBe("123456");
  code.value = "";
  await expect.poll(shown).toBe("______");
});
