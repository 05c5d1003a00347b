import { beforeEach, expect, test } from "vitest";
import { holdReplies } from "../../core/server/replies.fixture";
import { newCampus } from "./campus-record";
import { loadContentInstitution } from "./content-institution";
import { updateCampus } from "./save-campus";

let server: ReturnType<typeof holdReplies>;
beforeEach(() => (server = holdReplies()));

const opened = { ...newCampus(7), name: "Herat", cms_roles: "cd,cr" };
const content = {
  institution_id: 7,
  institution_name: "Herat",
  is_qm_repository: 0,
  default_repo: "5|Partner",
  role_type: 0,
} as const;

const ask = () => Promise.resolve(content);

test.each([
  ["an address", { address: "1 Garden Road" }, undefined],
  ["a name", { name: "Herat High" }, { ...content, institution_name: "Herat High" }],
  ["roles", { cms_roles: "cd,cr1,cr3" }, { ...content, role_type: 1 }],
])("the content service hears only of what it knows: %s", async (_, typed, sent) => {
  const saving = updateCampus({ ...opened, ...typed }, opened, ask);
  await (await server.next("superadmin/institution/update")).reply({});
  if (sent) {
    const call = await server.next("institution/update");
    expect(call.params).toEqual(sent);
    await call.reply({});
  }
  expect(await saving).toBe(true);
  expect(server.waiting()).toEqual([]);
});

test("a campus is saved when the content service has heard of it, and can be sent again", async () => {
  const typed = { ...opened, name: "Herat High" };
  const unheard = updateCampus(typed, opened, () => Promise.resolve(undefined));
  await (await server.next("superadmin/institution/update")).reply({});
  expect(await unheard).toBe(false);

  const lost = updateCampus(typed, opened, ask);
  await (await server.next("superadmin/institution/update")).reply({});
  await (await server.next("institution/update")).fail();
  expect(await lost).toBe(false);
});

test("a campus can lose its last domain", async () => {
  void updateCampus(opened, { ...opened, domain_name: "herat.test" }, ask);
  const { params } = await server.next("superadmin/institution/update");
  expect(params).toMatchObject({ domain_name: "" });
});

test("a refused campus stays in its form, and the content service hears nothing", async () => {
  const saving = updateCampus({ ...opened, name: "Taken" }, opened, ask);
  await (await server.next("superadmin/institution/update")).reply({}, -1);
  expect(await saving).toBe(false);
  expect(server.waiting()).toEqual([]);
});

test("a campus that the content service forgets at once is made known to it only once", async () => {
  const loading = loadContentInstitution(7, "Herat");
  await (await server.next("institution")).reply({}, -1);
  const added = await server.next("institution/create");
  expect(added.params).toMatchObject({ institution_id: 7, institution_name: "Herat" });
  await added.reply({});
  await (await server.next("institution")).reply({}, -1);
  expect(await loading).toBeUndefined();
  expect(server.waiting()).toEqual([]);
});
