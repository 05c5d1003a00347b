import { expect, test } from "vitest";
import type { TenantConfig } from "../core/tenant";
import { settingsTabs } from "./settings-tabs";

const school = { is_certificate_enabled: 1 } as Partial<TenantConfig>;
const open = { ...school, is_b2c_enabled: 1 } as Partial<TenantConfig>;

test.each([
  ["a learner", { active_role: "learner" }, school, false, [0, 1, 3]],
  ["a teacher", { active_role: "teacher" }, school, false, [0, 1]],
  ["a learner without a connection", { active_role: "learner" }, school, true, [0]],
  ["a Google user", { active_role: "learner", login_type: 1 }, open, false, [0, 3]],
  ["a Google user of a school", { active_role: "learner", login_type: 1 }, {}, false, [0, 1]],
])("%s has its own tabs", (_, user, tenant, isOffline, tabs) => {
  expect(settingsTabs(user, tenant, isOffline)).toEqual(tabs);
});
