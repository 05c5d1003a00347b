/*
 * Checks in a real browser where the focus goes when its control vanishes, and what the second
 * press of a double click may do. Each test writes its own page into `document.body`. The first
 * calls `keepPlace`, whose listeners stay on the window, and the double-click tests after it rely
 * on them, so the order matters.
 */
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { navigate } from "../core/router";
import { keepFocus } from "./keep-focus";
import { keepPlace, markEnd } from "./keep-place";

const row = (name: string) =>
  `<li><input aria-label="${name}"><button>Delete ${name}</button></li>`;
const button = (name: string) => page.getByRole("button", { name });
const remove = (name: string) => button(name).element().closest("li")!.remove();

test("the focus goes on from a deleted row, also under a dialog, and comes back to a button that was busy", async () => {
  keepPlace();
  document.body.innerHTML = `<h1>List</h1><ul>${["one", "two", "three"].map(row).join("")}</ul>
    <div role="dialog"><button>Yes</button></div>`;
  const dialog = document.querySelector<HTMLElement>("[role=dialog]")!;

  await userEvent.click(button("Delete one"));
  remove("Delete one");
  // The text field of row two comes first, but fields that are typed into are passed over.
  await expect.element(button("Delete two")).toHaveFocus();

  const close = keepFocus(dialog);
  await userEvent.click(button("Yes"));
  remove("Delete two");
  dialog.remove();
  close();
  await expect.element(button("Delete three")).toHaveFocus();

  const last = button("Delete three").element() as HTMLButtonElement;
  // While the button is disabled, `keepPlace` looks every 100 ms, up to 30 times more, and gives
  // the focus back once it is usable.
  last.disabled = true;
  await expect.element(document.body).toHaveFocus();
  last.disabled = false;
  await expect.element(last).toHaveFocus();

  const closeLast = keepFocus(dialog);
  remove("Delete three");
  // `markPlace` compares paths: on another page the mark must not move the focus.
  history.pushState(null, "", "/another-page");
  document.body.innerHTML = "<button>Go on</button>";
  closeLast();
  // Outlasts the look that is due 100 ms after the focused button went.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(document.activeElement).toBe(document.body);
  history.back();
});

test("a double click marks nothing of the text that takes the place of its button", async () => {
  document.body.innerHTML = "<button>Save the new password</button>";
  const save = button("Save");
  save.element().addEventListener("click", () => {
    document.body.innerHTML = "<p>Your password has been changed.</p>";
  });
  await userEvent.dblClick(save);
  expect(String(getSelection())).toBe("");
  // The first press here lands on no control, which clears the remembered button, so the second
  // may mark a word.
  await userEvent.dblClick(page.getByText("Your password"));
  expect(String(getSelection())).not.toBe("");
});

test("a double click works nothing on the page to which it leads", async () => {
  document.body.innerHTML = "<button>Open</button>";
  const pressed = vi.fn();
  button("Open")
    .element()
    .addEventListener("click", () => {
      navigate("/opened-page");
      document.body.innerHTML = "<button>Delete</button>";
      button("Delete").element().addEventListener("click", pressed);
    });
  // The second press finds "Delete" where "Open" was pressed; its click is stopped in the capture
  // phase, before the button's own listener.
  await userEvent.dblClick(button("Open"));
  expect(pressed).not.toHaveBeenCalled();
  await userEvent.click(button("Delete"));
  expect(pressed).toHaveBeenCalledOnce();
});

test("after more of a list has come, the focus goes on with the first that is new", async () => {
  document.body.innerHTML = `<ul>${row("one")}</ul><button>More</button>`;
  const more = button("More");
  await userEvent.click(more);
  // Marks "Delete one", the control before "More". With nothing added, the next one offered is
  // "More" itself.
  const toFirstNew = markEnd(more.element() as HTMLElement);
  toFirstNew();
  await expect.element(more).toHaveFocus();
  document.querySelector("ul")!.insertAdjacentHTML("beforeend", row("two") + row("three"));
  toFirstNew();
  await expect.element(button("Delete two")).toHaveFocus();
});
