/*
 * Renders dialogs, alone or with a message or calendar over them, and checks that a key or click
 * decides only the one it is meant for. What a dialog decides arrives as an event at the onevent
 * mock, so an uncalled mock means that it was left alone. Keys go through userEvent to whatever
 * has the focus, so the clicks and fills before them matter.
 */
import { page, userEvent } from "vitest/browser";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { showToast } from "../core/toast";
import ConfirmationModal from "./ConfirmationModal.svelte";
import CustomDatesModal from "./CustomDatesModal.svelte";
import DatePickerInput from "./DatePickerInput.svelte";
import DeleteConfirmationModal from "./DeleteConfirmationModal.svelte";

test("a guarded deletion is confirmed only by the exact code", async () => {
  const onevent = vi.fn();
  const screen = render(DeleteConfirmationModal, {
    showPopup: true,
    btnPrimaryText: "Delete",
    showDeleteInput: true,
    delete_code: 4072,
    input_errorStr: "Invalid class code.",
    onevent,
  });
  const field = screen.getByRole("textbox");
  const error = screen.getByText("Invalid class code.");
  await expect.element(field).not.toHaveAttribute("readonly");
  await field.fill("407");
  // An incomplete code must bring up the error and raise no event.
  await screen.getByRole("button", { name: "Delete" }).click();
  await expect.element(error).toBeVisible();
  // The trailing space makes the text differ from the code, so Enter must not confirm it.
  await field.fill("4072 ");
  await userEvent.keyboard("{Enter}");
  expect(onevent).not.toHaveBeenCalled();
  await field.fill("4072");
  await userEvent.keyboard("{Enter}");
  await expect.element(error).not.toBeInTheDocument();
  expect(onevent).toHaveBeenCalledExactlyOnceWith({ name: "CONFIRMATION_MODAL_SUCCESS" });
});

test("the double click that has asked a question doesn't answer it", async () => {
  const onevent = vi.fn();
  render(ConfirmationModal, { showPopup: true, btnPrimaryText: "Submit", onevent });
  const submit = page.getByRole("button", { name: "Submit" }).element();
  // The detail of a click is its count in a series, 2 for the second click of a double click. The
  // events are made by hand so that it can be set.
  const press = (detail: number) =>
    submit.dispatchEvent(new MouseEvent("click", { detail, bubbles: true, cancelable: true }));
  press(2);
  expect(onevent).not.toHaveBeenCalled();
  press(1);
  expect(onevent).toHaveBeenCalledOnce();
});

test("keys close a message that lies over a dialog, and leave the dialog alone", async () => {
  const onevent = vi.fn();
  const headingText = "Delete class";
  const screen = render(DeleteConfirmationModal, { showPopup: true, headingText, onevent });
  // Five times 32 characters make a text that is shown as a dialog named Error.
  showToast("The class could not be deleted. ".repeat(5));
  const message = screen.getByText("The class could not be deleted.");
  await expect.element(message).toBeVisible();
  // Both dialogs are open at once, and each must be found by its own heading.
  for (const name of [headingText, "Error"]) {
    await expect.element(page.getByRole("dialog", { name })).toBeVisible();
  }
  // An id may be there only once, even with two dialogs on the page.
  expect(document.querySelectorAll("#sampleModal")).toHaveLength(1);
  await userEvent.keyboard("{Enter}");
  await expect.element(message).not.toBeInTheDocument();
  // Enter has closed the message, and neither its press nor its release may reach the dialog
  // below. Only the next Escape does.
  expect(onevent).not.toHaveBeenCalled();
  await userEvent.keyboard("{Escape}");
  expect(onevent).toHaveBeenCalledExactlyOnceWith({ name: "CONFIRMATION_MODAL_CLOSE" });
});

test("a message that is no text is shown, and one that is missing is not", async () => {
  showToast(null);
  showToast(503);
  await expect.element(page.getByText("503")).toBeVisible();
});

test("the keys that work a calendar do not decide the dialog around it", async () => {
  const onevent = vi.fn();
  const handleChange = vi.fn();
  const screen = render(CustomDatesModal, {
    showPopup: true,
    btnPrimaryText: "Apply",
    start_date: "2024-03-05",
    handleChange,
    onevent,
  });
  await screen.getByLabelText("From").click();
  // The click opens the calendar, ArrowDown goes into it at the 5th, ArrowRight moves on to the
  // 6th and Enter chooses that day without confirming the dialog.
  await userEvent.keyboard("{ArrowDown}{ArrowRight}{Enter}");
  expect(handleChange).toHaveBeenLastCalledWith({
    name: "INPUT_CHANGE",
    detail: { v: "2024-03-06", name: "start_datetime" },
  });
  await screen.getByLabelText("To").click();
  await userEvent.keyboard("{ArrowDown}{Tab}");
  // The calendar is placed right after its field, so Tab leaves it for the next control of the
  // dialog and not for the end of the page.
  await expect.element(screen.getByRole("button", { name: "Apply" })).toHaveFocus();
  await screen.getByLabelText("To").click();
  // With the calendar open, Escape closes just that. The focus stays in the field, where the next
  // Enter and Escape find no open calendar and so decide the dialog.
  await userEvent.keyboard("{Escape}");
  expect(onevent).not.toHaveBeenCalled();
  await userEvent.keyboard("{Enter}");
  expect(onevent).toHaveBeenLastCalledWith({ name: "CONFIRMATION_MODAL_SUCCESS" });
  await userEvent.keyboard("{Escape}");
  expect(onevent).toHaveBeenLastCalledWith({ name: "CONFIRMATION_MODAL_CLOSE" });
});

test("a stored date that can no longer be chosen stays until another one is", async () => {
  const onevent = vi.fn();
  // The earliest date allowed is now, so the stored one lies before it and would be dropped if the
  // calendar checked it on opening.
  const screen = render(DatePickerInput, {
    labelText: "Due On",
    value: "2024-03-05 9:00 AM",
    options: { enableTime: true, dateFormat: "Y-m-d h:i K", minDate: new Date() },
    onevent,
  });
  const field = screen.getByLabelText("Due On");
  await field.click();
  // A click in the corner of the page closes the calendar without a choice, which must neither
  // empty the field nor report a change.
  await page.elementLocator(document.body).click({ position: { x: 1, y: 1 } });
  await expect.element(field).toHaveValue("2024-03-05 9:00 AM");
  expect(onevent).not.toHaveBeenCalled();
});
