import { expect, test } from "vitest";
import { roleHome } from "./role-home";

test.each([
  ["teacher", {}, "/teacher/dashboard"],
  ["teacher", { isB2CUser: 1 }, "/teacher/classes"],
  ["learner", {}, "/learner/dashboard"],
  ["campusadmin", {}, "/campus-admin/classes"],
  ["schooladmin", {}, "/school-admin/campuses"],
  ["Teacher", {}, "/login"],
])("%s %o goes to %s", (role, user, address) => {
  expect(roleHome(role, user)).toBe(address);
});
