import { page, userEvent } from "vitest/browser";
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import ClickerAssignment from "./ClickerAssignment.svelte";
import SelectQuestions from "./SelectQuestions.svelte";

test("a typed number of questions counts as a whole", async () => {
  let chosen = 0;
  render(SelectQuestions, {
    totalNumberOfQuestions: 15,
    selectNoOfQuestions: 10,
    selectedQuestionIndex: (count) => (chosen = count),
  });
  const field = page.getByRole("spinbutton");
  await field.click();
  await userEvent.keyboard("{End}{Backspace}{Backspace}۸{Tab}");
  expect(chosen).toBe(8);
  await field.fill("99");
  await userEvent.keyboard("{Tab}");
  await expect.element(field).toHaveValue(15);
});

test("learners without a full name are in the list, too", async () => {
  render(ClickerAssignment, {
    clickerData: [
      { user_id: 1, username: "zarmina", full_name: null },
      { user_id: 2, username: "farid", full_name: "Farid Rahimi" },
    ],
  });
  const rows = page.getByRole("rowheader");
  const field = page.getByPlaceholder("Search a student");
  await field.fill("Rahimi");
  await expect.element(rows).toHaveTextContent("farid");
  await field.fill("zar");
  await expect.element(rows).toHaveTextContent("zarmina");
  // A key that types nothing leaves the search as it is.
  await userEvent.keyboard("{ArrowLeft}");
  await expect.element(field).toHaveValue("zar");
});
