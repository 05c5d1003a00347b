import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { holdReplies } from "../../core/server/replies.fixture";
import { updateUserStore } from "../../core/stores";
import type { TenantConfig } from "../../core/tenant";
import AddAdmin from "./AddAdmin.svelte";
import CampusAdmins from "./CampusAdmins.svelte";

test("a double click deletes one administrator", async () => {
  const server = holdReplies();
  render(CampusAdmins, { institution_id: 7, school_family_id: 2 });
  const result = [{ id: 5, username: "amina", email: "amina@school.test" }];
  await (await server.next("superadmin/institution/users")).reply({ result });
  await page.getByRole("button", { name: "Delete amina" }).dblClick();
  const { params } = await server.next("superadmin/user/delete");
  expect(params).toEqual({ institution_id: "7", school_family_id: "2", user_id: "5" });
  expect(server.waiting()).toEqual([]);
});

test("a new administrator never comes to the campus that another window has chosen", async () => {
  holdReplies();
  const list = render(CampusAdmins, { institution_id: 7, school_family_id: 2 });
  await page.getByRole("button", { name: "Add" }).click();
  await list.unmount();

  updateUserStore({ campusEdit: { id: 7 } as TenantConfig });
  const form = render(AddAdmin);
  expect(location.pathname).toBe("/admin/addadmin");
  await form.unmount();

  updateUserStore({ campusEdit: { id: 8 } as TenantConfig });
  render(AddAdmin);
  expect(location.pathname).toBe("/admin/campuses");
});
