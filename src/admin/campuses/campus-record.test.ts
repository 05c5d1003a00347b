import { expect, test } from "vitest";
import type { TenantConfig } from "../../core/tenant";
import { buildCampusUpdatePayload, campusAsSent, newCampus } from "./campus-record";

test("a stored campus that is saved unchanged stays as it was", () => {
  const stored = {
    id: 7,
    name: "Herat",
    contact_email_address: "office@herat.test",
    is_name_disabled: 0,
    is_stream_disabled: 1,
    is_qm_label_disabled: 1,
    qm_logo_theme: "dark",
    default_language: 2,
    languages: "0,2",
    domain_name: "herat.test,www.herat.test",
    primary_color: "#123456",
    branch_id: "12",
    roles_alias: '{"is_custom_nomenclature":1,"role":"learner","roleAlias":"Teacher"}',
  } as TenantConfig;
  const { id, ...fields } = stored;
  const form = buildCampusUpdatePayload(stored);
  expect(form).toMatchObject({ is_name_disabled: 1, is_stream_disabled: 0 });
  expect(campusAsSent(form)).toMatchObject({
    ...fields,
    institution_id: id,
    contact_email: "office@herat.test",
    background_color: "#3D434F",
  });
});

test.each([
  ["nothing", {}, { languages: "0", default_language: 0, branch_id: null, roles_alias: "{}" }],
  ["switches left off", {}, { is_name_disabled: 1, is_stream_disabled: 1, qm_logo_theme: "light" }],
  [
    "domains with a scheme",
    { domain_name: "https://a.test, b.test" },
    { domain_name: "a.test,b.test" },
  ],
  [
    "a family that is known",
    { school_family_id: 3, school_family_name: "City" },
    { school_family_id: 3, school_family_name: "" },
  ],
  [
    "names that aren't in use",
    { roles_alias: '{"is_custom_nomenclature":0}' },
    { roles_alias: "{}" },
  ],
])("a form with %s", (_, typed, sent) => {
  expect(campusAsSent({ ...newCampus(1), ...typed })).toMatchObject(sent);
});

test("domains that nobody entered are not sent", () => {
  expect(campusAsSent(newCampus(1))).not.toHaveProperty("domain_name");
});
