import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import type { UserSession } from "../core/records";
import { setUserStore, temporaryUserStore } from "../core/stores";
import UserMenuDropdown from "./UserMenuDropdown.svelte";

const mina: UserSession = { full_name: "Mina Azizi", active_role: "teacher" };

test.each<[string, UserSession, string[]]>([
  ["two roles", { roles: ["teacher", "learner", "cr3"] }, ["Teacher", "Learner"]],
  ["a role that cannot be entered", { roles: ["teacher", "schooladmin"] }, ["Teacher"]],
  ["authoring rights beside one role", { roles: ["teacher", "cd"] }, []],
  ["signed up by oneself", { roles: ["teacher", "learner"], isB2CUser: 1 }, []],
  [
    "signed up by oneself, with a campus",
    { roles: ["principal", "campusadmin"], isB2CUser: 1, active_role: "principal" },
    ["Principal", "Campus Admin"],
  ],
])("with %s the user can switch between %s", async (_, fields, roles) => {
  setUserStore({ ...mina, ...fields });
  const onevent = vi.fn();
  const screen = render(UserMenuDropdown, { isHeader: true, onevent });
  await screen.getByRole("button", { name: "Mina Azizi" }).click();
  await expect.element(screen.getByRole("button", { name: "Sign out" })).toBeVisible();

  const opener = screen.getByRole("button", { name: "Switch role" });
  if (roles.length === 0) {
    await expect.element(opener).not.toBeInTheDocument();
    return;
  }
  await opener.click();
  const choices = screen.getByRole("listitem");
  expect(choices.elements().map((entry) => entry.textContent?.trim())).toEqual(roles);
  await choices.last().getByRole("button").click();
  expect(onevent).toHaveBeenCalledWith({
    name: "SWITCH_ROLE",
    detail: fields.roles?.[roles.length - 1],
  });
});

test("whoever opened a campus from a link has no user menu", async () => {
  setUserStore(mina);
  temporaryUserStore.set({ active_role: "campusadmin" });
  const screen = render(UserMenuDropdown);
  await expect.element(screen.getByRole("button")).not.toBeInTheDocument();
  temporaryUserStore.set({});
});

test.each([
  ["teacher", "/teacher/settings"],
  ["schooladmin", null],
])("the user menu of a %s leads to %s", async (active_role, address) => {
  setUserStore({ ...mina, active_role });
  const screen = render(UserMenuDropdown, { isHeader: true });
  await screen.getByRole("button", { name: "Mina Azizi" }).click();
  await expect.element(screen.getByRole("button", { name: "Sign out" })).toBeVisible();
  const settings = screen.getByRole("button", { name: "Settings" });
  expect(settings.elements()).toHaveLength(address ? 1 : 0);
  expect(screen.container.querySelector("a")?.getAttribute("href")).toBe(address);
});
