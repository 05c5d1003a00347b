import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-svelte";
import { holdReplies } from "../../core/server/replies.fixture";
import { routerStore, userStore } from "../../core/stores";
import { configStore } from "../../core/tenant";
import ContentLibrary from "./ContentLibrary.svelte";

const file = (id: number) => ({
  id,
  post_id: 100 + id,
  file_name: `file-${id}.pdf`,
  attachment_path: `/files/file-${id}.pdf`,
  uploaded_by: "Idris",
  created_on: "2026-05-01T08:00:00",
  is_author: Number(id === 8),
});

let server: ReturnType<typeof holdReplies>;

beforeEach(() => {
  server = holdReplies();
  userStore.set({ active_role: "learner", user_id: 1, auth_token: "T" });
  configStore.set({ config: [] });
  routerStore.set({ class_id: 501 });
});

test("later pages replace the first, a search starts anew, and only own files can go", async () => {
  const screen = render(ContentLibrary);
  const names = () => screen.getByRole("button", { name: /^file-/ }).elements().length;
  const answer = async (result: object[], total_pages: number) => {
    const call = await server.next("streams/contentLibrary");
    await call.reply({ result, total_pages });
    return call.params;
  };
  await answer([1, 2, 3, 4, 5, 6].map(file), 2);
  expect(names()).toBe(5);
  const field = screen.getByPlaceholder("Search file");
  await expect.element(field).not.toHaveAttribute("readonly");
  await field.fill("file");
  await screen.getByRole("button", { name: "Show more" }).click();
  await screen.getByRole("button", { name: "Show more" }).click();
  expect(await answer([7, 8].map(file), 2)).toMatchObject({ page: 2, search_string: "" });
  expect(names()).toBe(2);

  await screen.getByRole("button", { name: "More", exact: true }).first().click();
  await expect.element(screen.getByText("Go to post").first()).toBeVisible();
  expect(screen.getByRole("button", { name: "Delete" }).query()).toBeNull();
  // It lies over the next row.
  await userEvent.keyboard("{Escape}");
  await screen.getByRole("button", { name: "More", exact: true }).last().click();
  await screen.getByRole("button", { name: "Delete" }).click();
  const dialog = screen.getByRole("dialog");
  await dialog.getByRole("button", { name: "Delete" }).click();
  await (await server.next("streams/contentLibrary/delete")).reply({ result: 0 });
  await dialog.getByRole("button", { name: "Delete" }).dblClick();
  await (await server.next("streams/contentLibrary/delete")).reply({ result: 1 });
  expect(server.waiting()).toEqual([]);
  expect(dialog.query()).toBeNull();
  expect(names()).toBe(1);

  await field.click();
  await userEvent.keyboard("{Enter}");
  expect(await answer([], 0)).toMatchObject({ page: 1, search_string: "file" });
  await expect.element(screen.getByText("No files to display")).toBeVisible();
});
