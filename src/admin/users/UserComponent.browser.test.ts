import { beforeEach, expect, test } from "vitest";
import { get } from "svelte/store";
import { render } from "vitest-browser-svelte";
import { page, userEvent } from "vitest/browser";
import { holdReplies } from "../../core/server/replies.fixture";
import { filterStore, updateRouterStore, updateUserStore, userStore } from "../../core/stores";
import { configStore, type TenantConfig } from "../../core/tenant";
import UserComponent from "./UserComponent.svelte";

let server: ReturnType<typeof holdReplies>;
const nextSearch = () => server.next("admin/users");
const found = (full_name: string, fields = {}) => ({
  result: [{ id: 7, full_name, ...fields }],
  total_pages: 3,
});

beforeEach(async () => {
  await page.viewport(1280, 800);
  server = holdReplies();
  filterStore.set({});
  updateRouterStore({ campus: { id: 9, name: "Herat" } });
  history.replaceState(null, "", "/school-admin/campus-details");
});

test("an emptied search shows everybody again, also when the former one answers late", async () => {
  render(UserComponent);
  await (await nextSearch()).reply(found("Everybody"));
  const search = page.getByRole("textbox", { name: "Search..." });
  await expect.element(search).not.toHaveAttribute("readonly");
  await search.fill("ami");
  await userEvent.keyboard("{Enter}");
  const late = await nextSearch();
  expect(late.params).toMatchObject({ institution_id: "9", username: "ami", full_name: "" });

  await search.fill("");
  const all = await nextSearch();
  expect(all.params).toMatchObject({ username: "", page: 1 });
  await all.reply(found("Everybody again"));
  await late.reply(found("Amina"));
  await expect.element(page.getByRole("rowheader")).toHaveTextContent("Everybody again");

  await page.getByRole("button", { name: "Search" }).click();
  await expect
    .element(page.getByText("Please fill all the fields first to search").first())
    .toBeVisible();
  expect(server.waiting()).toEqual([]);
});

test("whoever comes back to the window finds what others have changed meanwhile", async () => {
  render(UserComponent);
  await (await nextSearch()).reply(found("Amina"));
  document.dispatchEvent(new Event("visibilitychange"));
  await (await nextSearch()).reply(found("Amina Karimi"));
  await expect.element(page.getByRole("rowheader")).toHaveTextContent("Amina Karimi");

  await page.getByRole("button", { name: "Edit Amina Karimi" }).dblClick();
  await (await nextSearch()).reply(found("Amina Noor"));
  await expect.poll(() => get(userStore).userEdit?.full_name).toBe("Amina Noor");
  expect(server.waiting()).toEqual([]);

  updateUserStore({ userEdit: undefined });
  await page.getByRole("button", { name: "Edit Amina Noor" }).click();
  await (await nextSearch()).fail();
  expect(get(userStore).userEdit, "The list may be an old one.").toBeUndefined();

  // Somebody else has moved her to where this list doesn't look.
  await page.getByRole("button", { name: "Edit Amina Noor" }).click();
  await (await nextSearch()).reply({ result: [], total_pages: 1 });
  await expect.element(page.getByText("No data found")).toBeVisible();
  expect(get(userStore).userEdit).toBeUndefined();
});

test("what was looked for narrows no other campus, and nothing that an alert is about", async () => {
  const open = async (id: number, is_unenrolled_students = false) => {
    updateRouterStore({ campus: { id, name: "Herat" }, is_unenrolled_students });
    const list = await render(UserComponent);
    const call = await nextSearch();
    await call.reply(found("Amina"));
    return { ...list, asked: call.params };
  };
  const herat = await open(9);
  await page.getByRole("textbox", { name: "Search..." }).fill("ami");
  await userEvent.keyboard("{Enter}");
  await (await nextSearch()).reply(found("Amina"));
  await page.getByRole("button", { name: "Next" }).click();
  await (await nextSearch()).reply(found("Amina"));
  await herat.unmount();
  const mazar = await open(10);
  expect(mazar.asked).toMatchObject({ institution_id: "10", username: "", page: 1 });
  await mazar.unmount();
  const alert = await open(9, true);
  expect(alert.asked).toMatchObject({ is_unenrolled_students: true, username: "", page: 1 });
  await alert.unmount();
  expect((await open(9)).asked).toMatchObject({ username: "ami", page: 2 });
});

test("users of another sign-in are looked at, not changed; a refused deletion changes nothing", async () => {
  render(UserComponent);
  await (await nextSearch()).reply(found("Amina", { login_type: 5 }));
  await expect.element(page.getByRole("button", { name: "Edit Amina" })).toBeDisabled();
  await page.getByRole("button", { name: "Next" }).click();
  await (await nextSearch()).reply(found("Karim"));

  const isBusy = () => document.querySelector("[aria-busy=true]") !== null;
  for (const code of [-1, 1]) {
    await page.getByRole("button", { name: "Delete Karim" }).click();
    await page.getByRole("dialog").getByRole("button", { name: "Delete" }).click();
    const call = await server.next("admin/user/delete");
    expect(call.params).toEqual({ institution_id: 9, user_id: "7" });
    await expect.poll(isBusy).toBe(true);
    await call.reply({}, code);
    await expect.poll(isBusy).toBe(false);
    expect(server.waiting()).toEqual([]);
  }
});

test.each([
  [{ is_user_creation: "1" }, 1],
  [{ is_user_creation: 0 }, 0],
  [{}, 0],
])("only an institution that says so lets its users be added: %o", async (record, buttons) => {
  configStore.set({ config: [record as unknown as TenantConfig] });
  render(UserComponent);
  await (await nextSearch()).reply(found("Amina"));
  expect(page.getByRole("button", { name: "Add User" }).elements()).toHaveLength(buttons);
  expect(page.getByRole("button", { name: "Import" }).elements()).toHaveLength(buttons);
});
