import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import type { ModuleRecord } from "../../core/records";
import AssignmentBox from "./AssignmentBox.svelte";
import ChooseLearningObjectsModal from "./ChooseLearningObjectsModal.svelte";

const module = (id: number, value: string, fields = {}): ModuleRecord => ({
  id,
  content_type: value,
  content_type_title: { value },
  ...fields,
});

test("everything can be chosen for an assignment but what is for teachers", async () => {
  const screen = render(ChooseLearningObjectsModal, {
    showPopup: true,
    modules: {
      items: [
        module(1, "Video", { is_checked: true }),
        module(2, "Document", { is_teacher_only: 1 }),
        module(3, "Game", { module_alias: "sort the stones" }),
      ],
    },
  });
  const boxes = screen.getByRole("checkbox");
  const ticks = () => boxes.elements().map((box) => (box as HTMLInputElement).checked);

  await expect
    .element(screen.getByRole("checkbox", { name: "Document (For Teacher Use)" }))
    .toBeDisabled();
  await screen.getByRole("checkbox", { name: "Select all" }).click();
  expect(ticks()).toEqual([true, true, false, true]);
  await screen.getByRole("checkbox", { name: "sort the stones" }).click();
  expect(ticks()).toEqual([false, true, false, false]);
});

const homework = {
  title: "Homework",
  description: 'Read <b>twice</b>. <img src="x" onerror="window.ran = true">',
  files: [
    { name: "", path: "https://files.example/map.pdf" },
    { name: "Prize", path: "javascript:alert(1)//http://x" },
  ],
};

async function showAssignment(json_data: string) {
  const screen = render(AssignmentBox, { assignmentJson: { json_data } });
  await vi.waitFor(() => expect(screen.container.querySelector("article")).not.toBeNull());
  return screen;
}

test("an assignment shows its formatting and files, and runs nothing of them", async () => {
  const screen = await showAssignment(JSON.stringify(homework));
  await expect.element(screen.getByText("twice")).toBeVisible();
  expect(screen.container.querySelector("[onerror]")).toBeNull();
  const links = [...screen.container.querySelectorAll(".smodulecard a")];
  expect(links.map((link) => link.getAttribute("href"))).toEqual([homework.files[0].path, null]);
  await expect.element(screen.getByText("https://files.example/map.pdf")).toBeVisible();
  await expect.element(screen.getByText(/Total Points/)).not.toBeInTheDocument();
});

test("a damaged assignment says that there is nothing to see", async () => {
  const screen = await showAssignment("{");
  await expect.element(screen.getByText("No data found")).toBeVisible();
});
