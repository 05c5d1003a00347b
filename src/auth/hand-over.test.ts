import { beforeEach, expect, test, vi } from "vitest";
import { handOver, refusalOf } from "./hand-over";

const navigate = vi.hoisted(() => vi.fn());
vi.mock("../core/router", () => ({ navigate }));
vi.mock("../core/server/connectivity", () => ({ checkInternet: async () => true }));

beforeEach(() => navigate.mockClear());

const NOT_SERVED = "invalid_username_password";

test.each([
  ["web", "learner", "/learner/dashboard"],
  ["web", "Teacher", "/teacher/dashboard"],
  ["web", "campusadmin", "/campus-admin/classes"],
  ["web", "schooladmin", "/school-admin/campuses"],
  ["web", "admin", "/admin/campuses"],
  ["web", "principal", "/principal/dashboard"],
  ["web", "networkhead", "/networkhead/dashboard"],
  ["web", "regionhead", "/regionhead/dashboard"],
  ["web", "visitor", NOT_SERVED],
  ["device", "learner", "/learner/dashboard"],
  ["device", "teacher", "/teacher/dashboard"],
  ["device", "principal", "/principal/dashboard"],
  ["device", "admin", NOT_SERVED],
  ["classroom", "teacher", "/teacher/dashboard"],
  ["classroom", "principal", "role_not_allowed"],
  ["classroom", "campusadmin", "campusadmin_not_allowed"],
  ["classroom", "admin", NOT_SERVED],
] as const)("on %s, %s: %s", async (host, active_role, outcome) => {
  const refusal = refusalOf({ active_role }, host);
  if (!refusal) await handOver({ active_role }, host);
  expect(refusal ?? navigate.mock.lastCall?.[0]).toBe(outcome);
});

test.each([
  [{ data: { is_valid: false } }, true],
  [{ data: { is_valid: true } }, false],
  ["no clock", false],
])("a classroom server that says %j about the clock", async (reply, isKeptOut) => {
  vi.stubGlobal("fetch", async () => Response.json(reply));
  expect(await handOver({ active_role: "learner" }, "classroom")).toBe(isKeptOut);
  expect(navigate).toHaveBeenCalledTimes(isKeptOut ? 0 : 1);
});
