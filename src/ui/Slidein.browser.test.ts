/*
 * Resizes the window and checks whether Slidein shows its children as a column beside the page or
 * as a panel behind a button. Each test sets its own size before it renders, and the size read at
 * load is restored afterwards, so that no test inherits the width of another.
 */
import { page, userEvent } from "vitest/browser";
import { afterEach, expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { createRawSnippet, mount, unmount } from "svelte";
import ConfirmationModal from "./ConfirmationModal.svelte";
import Slidein from "./Slidein.svelte";

const children = createRawSnippet(() => ({ render: () => "<p>Filters</p>" }));
const { innerWidth: width, innerHeight: height } = window;
const isLocked = () => document.body.classList.contains("slide_in_scroll_lock");

afterEach(() => page.viewport(width, height));

test("a narrow window shows the column on request, as a panel that Escape closes", async () => {
  // 992 is the narrowest width that still shows the column; at 991 the content is gone until the
  // button is pressed.
  await page.viewport(992, 700);
  const screen = render(Slidein, { children });
  const content = screen.getByText("Filters");
  await expect.element(content).toBeVisible();
  await page.viewport(991, 700);
  await expect.element(content).not.toBeInTheDocument();

  const button = screen.getByRole("button");
  await button.click();
  await expect.element(content).toBeVisible();
  expect(isLocked()).toBe(true);
  await userEvent.keyboard("{Escape}");
  await expect.element(content).not.toBeInTheDocument();
  // The focus must return to the button, or keyboard users would lose their place when the panel
  // goes.
  await expect.element(button).toHaveFocus();
  expect(isLocked()).toBe(false);
});

test("Escape closes a dialog inside the panel first, then the panel", async () => {
  await page.viewport(400, 800);
  const withQuestion = createRawSnippet(() => ({
    render: () => "<div>Filters</div>",
    setup(target) {
      // The handler may name the constant that is being assigned, because it runs only on a later
      // event. Any event of the dialog removes it.
      const question = mount(ConfirmationModal, {
        target,
        props: { showPopup: true, headingText: "Sure?", onevent: () => void unmount(question) },
      });
    },
  }));
  const screen = render(Slidein, { children: withQuestion });
  await screen.getByRole("button").click();
  await expect.element(screen.getByText("Sure?")).toBeVisible();
  // One Escape may close only the uppermost of the two, so the panel has to be there still.
  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByText("Sure?")).not.toBeInTheDocument();
  await expect.element(screen.getByText("Filters")).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByText("Filters")).not.toBeInTheDocument();
});

test("a panel that is kept survives the keyboard of a phone, but no turn of it", async () => {
  await page.viewport(400, 800);
  const screen = render(Slidein, { children, keepSlideBarOpenOnPageChange: true });
  const content = screen.getByText("Filters");
  await screen.getByRole("button").click();
  // Only the height changes here, from 800 to 400, as when a phone's keyboard comes up, so the
  // panel stays. The next step changes the width too, which closes it.
  await page.viewport(400, 400);
  await expect.element(content).toBeVisible();
  await page.viewport(800, 400);
  await expect.element(content).not.toBeInTheDocument();

  // Beside the page it was open, and so it is again at the width that it was closed at.
  await page.viewport(1200, 400);
  await expect.element(content).toBeVisible();
  await page.viewport(800, 400);
  await expect.element(screen.getByRole("dialog")).toBeVisible();
});
