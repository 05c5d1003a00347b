/*
 * Works `MultiSelect` and `SingleSelect` by mouse and keyboard, and compares what `onevent` tells
 * with what is ticked, shown or focused. A multiple choice tells its whole selection as one text
 * joined by commas, a single one the chosen option as an object. Several tests play the page as
 * well: they answer an event by rendering the control again with other values.
 */
import { userEvent } from "vitest/browser";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import MultiSelect from "./MultiSelect.svelte";
import SingleSelect from "./SingleSelect.svelte";

/**
 * Label and value are the same, so an expected value can be read as the label that was clicked.
 */
const options = (...labels: string[]) => labels.map((label) => ({ label, value: label }));

/**
 * Renders the control and opens its list, so that the checkboxes can be reached at once.
 */
async function openSubjects(labels: string[], value = "", onevent = vi.fn()) {
  const screen = render(MultiSelect, {
    label: "Subjects",
    placeholder: "Choose",
    action: "subjects",
    options: options(...labels),
    value,
    onevent,
  });
  const field = screen.getByRole("combobox", { name: "Subjects" });
  await field.click();
  return {
    screen,
    field,
    boxes: screen.getByRole("checkbox"),
    // Gives the detail of the latest event, so a click that told nothing would show the answer of
    // the one before.
    async toggle(label: string) {
      await screen.getByRole("checkbox", { name: label }).click();
      return onevent.mock.lastCall?.[0].detail;
    },
    // Reads the boxes once, without waiting; where a change comes later, the caller has to repeat
    // it.
    ticked: () =>
      screen
        .getByRole("checkbox")
        .elements()
        .map((box) => (box as HTMLInputElement).checked),
  };
}

test("the all-option stands for all others, and comes and goes with them", async () => {
  const { field, toggle, ticked } = await openSubjects(["All", "Art", "Music", "Urdu"]);
  await expect.element(field).toHaveTextContent("Choose");
  expect(await toggle("Art")).toBe("Art");
  expect(await toggle("Urdu")).toBe("Art,Urdu");
  await expect.element(field).toHaveTextContent("2 Subjects");
  // With "Music" all three others are chosen, and the selection shrinks to "All" alone.
  expect(await toggle("Music")).toBe("All");
  expect(ticked()).toEqual([true, true, true, true]);
  // Unticking one under "All" first spreads it into Art, Music and Urdu, then takes out Music.
  expect(await toggle("Music")).toBe("Art,Urdu");
  expect(ticked()).toEqual([false, true, false, true]);
  expect(await toggle("All")).toBe("All");
  expect(await toggle("All")).toBe("");
  expect(ticked()).toEqual([false, false, false, false]);
});

test("a single subject is offered without the all-option", async () => {
  const { boxes, toggle } = await openSubjects(["All", "Art"]);
  expect(boxes.elements()).toHaveLength(1);
  // If "All" still counted as an option here, this one tick would complete the list and tell "All"
  // instead.
  expect(await toggle("Art")).toBe("Art");
});

test("what is ticked is what the page holds, also when the control is made anew", async () => {
  const { toggle, ticked } = await openSubjects(["All", "Art", "Music", "Urdu"], "Art,Urdu");
  expect(ticked()).toEqual([false, true, false, true]);
  expect(await toggle("Art")).toBe("Urdu");
});

test("a tick that the page refuses goes away", async () => {
  // `screen` is only assigned below, which works because the mock first runs at the click, after
  // that.
  const refuse = vi.fn(() => void screen.rerender({ value: ["Art"] }));
  const { screen, toggle, ticked } = await openSubjects(["Art", "Music", "Urdu"], "Art", refuse);
  await toggle("Music");
  await vi.waitFor(() => expect(ticked()).toEqual([true, false, false]));
});

test("an option is found and chosen with the keyboard", async () => {
  const onevent = vi.fn();
  const screen = render(SingleSelect, {
    labelText: "Subject",
    placeholder: "Choose",
    action: "subject",
    isSearch: true,
    options: options("Science", "Mathematics", "Grammar"),
    onevent,
  });
  const field = screen.getByRole("combobox", { name: "Subject" });
  await field.click();
  const search = screen.getByPlaceholder("Search");
  await expect.element(search).toHaveFocus();
  await expect.element(search).not.toHaveAttribute("readonly");
  // "MA" leaves Mathematics and Grammar, whatever the case, so the second step down reaches
  // Grammar.
  await userEvent.keyboard("MA{ArrowDown}{ArrowDown}{Enter}");
  expect(onevent).toHaveBeenCalledExactlyOnceWith({
    name: "subject",
    detail: options("Grammar")[0],
  });
  await expect.element(field).toHaveAttribute("aria-expanded", "false");
  await expect.element(field).toHaveFocus();
  // The page has not passed the new value.
  await expect.element(field).toHaveTextContent("Choose");

  // What is typed now takes the place of the last search, and Enter chooses what it finds.
  await field.click();
  await expect.element(search).toHaveFocus();
  await userEvent.keyboard("sci{Enter}");
  expect(onevent.mock.lastCall?.[0].detail.label).toBe("Science");
});

test("a list begins at the chosen option, and a letter leads to the next with it", async () => {
  const screen = render(SingleSelect, {
    labelText: "Grade",
    options: options("All", "Nursery", "KG", "Generic", "GCSE"),
    value: "KG",
  });
  screen.getByRole("combobox", { name: "Grade" }).element().focus();
  const option = (name: string) => screen.getByRole("option", { name });
  await userEvent.keyboard("{ArrowDown}");
  await expect.element(option("KG")).toHaveFocus();
  // Each letter moves on from the focused option: "g" to Generic, "G" to GCSE. KG holds the letter
  // but does not begin with it.
  await userEvent.keyboard("gG");
  await expect.element(option("GCSE")).toHaveFocus();
  // No option after GCSE begins with "n", so the search goes on from the top.
  await userEvent.keyboard("n");
  await expect.element(option("Nursery")).toHaveFocus();
});

test("a text that no option is called can be chosen where new ones are allowed", async () => {
  const onevent = vi.fn();
  const screen = render(SingleSelect, {
    labelText: "Family",
    action: "family",
    options: options("City", "City Schools"),
    isNewAllowed: true,
    onevent,
  });
  await screen.getByRole("combobox", { name: "Family" }).click();
  const search = screen.getByRole("textbox", { name: "Search" });
  await expect.element(search).not.toHaveAttribute("readonly");
  await search.fill("City");
  // "City" is the name of an option already, so only the two that hold the text are listed and no
  // new one.
  await expect.poll(() => screen.getByRole("option").elements().length).toBe(2);
  await search.fill("Hill");
  await screen.getByRole("option", { name: "Hill" }).click();
  expect(onevent).toHaveBeenLastCalledWith({
    name: "family",
    detail: { label: "Hill", value: "Hill" },
  });
});

test("an option that goes with its tick leaves the next one ticked", async () => {
  // Plays a page that offers only what is still ticked: after "a.test" is unticked, "b.test" is
  // both the one option and the value.
  const drop = vi.fn(({ detail }) => screen.rerender({ options: options(detail), value: detail }));
  const { screen, toggle, ticked } = await openSubjects(
    ["a.test", "b.test"],
    "a.test,b.test",
    drop,
  );
  await toggle("a.test");
  // The mock returned the promise of the new rendering; the boxes are read once that is done.
  await drop.mock.results[0].value;
  expect(ticked()).toEqual([true]);
});

test("Enter adds what was typed, also where a longer name is ticked already", async () => {
  const onevent = vi.fn();
  const screen = render(MultiSelect, {
    label: "Domains",
    options: options("www.herat.test"),
    value: "www.herat.test",
    isNewAllowed: true,
    onevent,
  });
  await screen.getByRole("combobox", { name: "Domains" }).click();
  const search = screen.getByRole("textbox", { name: "Search" });
  await expect.element(search).not.toHaveAttribute("readonly");
  await search.fill("herat.test");
  // The second Enter must tell nothing more: one event is expected in all.
  await userEvent.keyboard("{Enter}{Enter}");
  expect(onevent.mock.calls.map(([{ detail }]) => detail)).toEqual(["www.herat.test,herat.test"]);
});
