/*
 * Renders the confirmation dialog in a real browser and checks which events its keys and buttons
 * send, and that markup in its text cannot run scripts.
 */
import { userEvent } from "vitest/browser";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import ConfirmationModal from "./ConfirmationModal.svelte";

const onevent = vi.fn();
/**
 * If the onerror handler survived, the broken image would run it.
 */
const question = {
  showPopup: true,
  headingText: "Leave?",
  bodyText: 'Your <b>work</b> is saved. <img src="x" onerror="window.ran = true">',
  btnPrimaryText: "Leave",
  btnSecondaryText: "Cancel",
  onevent,
};

beforeEach(() => onevent.mockClear());

test("is decided by buttons and keys, and Enter on Cancel cancels", async () => {
  const screen = render(ConfirmationModal, question);
  await userEvent.keyboard("{Enter}");
  await userEvent.keyboard("{Escape}");
  // With the focus on Cancel, Enter must press that button and not also confirm, so it adds
  // exactly one event.
  screen.getByRole("button", { name: "Cancel" }).element().focus();
  await userEvent.keyboard("{Enter}");
  await screen.getByRole("button", { name: "Leave" }).click();
  // Key decisions carry no detail, whereas the buttons send true for Cancel and false for Leave.
  expect(onevent.mock.calls.map(([event]) => event)).toEqual([
    { name: "CONFIRMATION_MODAL_SUCCESS", detail: undefined },
    { name: "CONFIRMATION_MODAL_CLOSE", detail: undefined },
    { name: "CONFIRMATION_MODAL_CLOSE", detail: true },
    { name: "CONFIRMATION_MODAL_SUCCESS", detail: false },
  ]);
});

test("the key press that opened it does not decide it", async () => {
  // The ">" keeps Enter held down while the dialog appears; "{/Enter}" releases it, and only a
  // fresh press may confirm.
  await userEvent.keyboard("{Enter>}");
  render(ConfirmationModal, question);
  await userEvent.keyboard("{/Enter}");
  expect(onevent).not.toHaveBeenCalled();
  await userEvent.keyboard("{Enter}");
  expect(onevent).toHaveBeenCalledOnce();
});

test("shows formatting but runs nothing that a text brings along", async () => {
  const screen = render(ConfirmationModal, question);
  await expect.element(screen.getByText("work")).toBeVisible();
  expect(screen.container.querySelector("[onerror]")).toBeNull();
});
