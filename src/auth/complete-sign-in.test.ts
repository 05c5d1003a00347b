import "../texts/english.fixture";
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { callWebAPI } from "../core/server/api";
import { rememberedPassword } from "../core/session/credentials";
import type { UserSession } from "../core/records";
import { rememberstore, userStore } from "../core/stores";
import { configStore, type TenantConfig } from "../core/tenant";
import {
  completeSignIn,
  isUserInDifferentInstitution,
  otpUserLogin,
  roads,
} from "./complete-sign-in";

const { navigate, showToast } = vi.hoisted(() => ({ navigate: vi.fn(), showToast: vi.fn() }));
vi.mock("../core/router", () => ({ navigate }));
vi.mock("../core/toast", () => ({ showToast }));
vi.mock("../core/server/api", () => ({
  callWebAPI: vi.fn(async () => ({ error_code: 0, data: [] })),
}));

const teacher: UserSession = { user_id: 2, active_role: "teacher", institution_id: 7 };
const before: UserSession = { user_id: 1 };

function serve(tenant: Partial<TenantConfig>) {
  configStore.set({ config: [tenant as TenantConfig] });
}

beforeEach(() => {
  vi.clearAllMocks();
  vi.stubGlobal("location", { hash: "", hostname: "school.test", host: "school.test" });
  serve({ id: 7 });
  userStore.set(before);
});

type RoadName = keyof typeof roads;

test.each<[RoadName, Partial<TenantConfig>, Partial<UserSession>, string]>([
  ["password", {}, {}, "/teacher/dashboard"],
  ["autoLogin", {}, { isB2CUser: 1, isSocialLogin: true }, "/learner/dashboard"],
  [
    "otpUserLogin",
    { school_family_id: 105 },
    { isB2CUser: 0, isSocialLogin: false },
    "/learner/dashboard",
  ],
  [
    "autoLoginAfterSignup",
    { is_b2c_enabled: 1 },
    { isB2CUser: 1, isSocialLogin: false },
    "/signup/info",
  ],
  ["SignupOtpNextProcess", {}, {}, "/signup/info"],
])("%s at %o stores %o and goes to %s", async (road, tenant, added, address) => {
  serve({ id: 7, ...tenant });
  await completeSignIn({ error_code: 0, data: teacher }, roads[road]);
  expect(get(userStore)).toEqual({ ...teacher, ...added });
  expect(navigate.mock.lastCall?.[0]).toBe(address);
});

test.each<[RoadName, number]>([
  ["password", 0],
  ["autoLogin", 0],
  ["otpUserLogin", 0],
  ["autoLoginAfterSignup", 1],
  ["SignupOtpNextProcess", 1],
])("after a failed reply %s stores nothing and shows %i messages", async (road, messages) => {
  await completeSignIn({ error_code: -1, data: {} }, roads[road]);
  expect(get(userStore)).toEqual(before);
  expect(showToast).toHaveBeenCalledTimes(messages);
  expect(navigate).not.toHaveBeenCalled();
});

test("a phone code counts with code 0 alone", async () => {
  await otpUserLogin({ error_code: 1, data: teacher });
  expect(get(userStore)).toEqual(before);
});

test("whoever is refused or about to move is not signed in", async () => {
  const onMigration = vi.fn();
  const moving = { ...teacher, migration_type: "2" };
  await completeSignIn({ error_code: 0, data: moving }, roads.autoLogin, { onMigration });
  expect(onMigration).toHaveBeenCalledWith(moving);
  expect(get(userStore)).toEqual(before);

  serve({ id: "563" });
  for (const road of [roads.password, roads.autoLogin, roads.otpUserLogin]) {
    await completeSignIn({ error_code: 0, data: teacher }, road);
  }
  await completeSignIn({ error_code: 0, data: { active_role: "visitor" } }, roads.password);
  expect(showToast).toHaveBeenCalledTimes(4);
  expect(get(userStore)).toEqual(before);
});

test.each([
  ["563", 563, "school.test", false],
  [563, 7, "school.test", true],
  ["500016", 7, "school.test", false],
  ["500016", 7, "app.halvex.example", true],
  ["500016", 500016, "app.halvex.example", false],
  [8, 7, "school.test", false],
])("institution %j refuses a user of %j on %s: %s", (id, user, hostname, isRefused) => {
  serve({ id });
  vi.stubGlobal("location", { hostname });
  expect(isUserInDifferentInstitution(user)).toBe(isRefused);
});

test("where nobody can see to a move, the sign-in goes on", async () => {
  await completeSignIn(
    { error_code: 0, data: { ...teacher, migration_type: "2" } },
    roads.autoLogin,
  );
  expect(get(userStore)).toMatchObject(teacher);
});

test("a password is remembered when that is asked for, and never in a store", async () => {
  const typed = { email: "farid", password: "secret" };
  const signIn = () => completeSignIn({ error_code: 0, data: teacher }, roads.password, { typed });
  await signIn();
  expect(await rememberedPassword()).toBe("");
  rememberstore.set({ is_remember: true, email: "" });
  await signIn();
  expect(await rememberedPassword()).toBe("secret");
  expect(get(rememberstore)).toEqual({ is_remember: true, email: "farid" });
});

test("the tours seen so far are fetched where an institution has tours", async () => {
  await completeSignIn({ error_code: 0, data: teacher }, roads.password);
  expect(callWebAPI).not.toHaveBeenCalled();
  vi.spyOn(console, "error").mockImplementation(() => {});
  serve({ id: 7, is_tour_guide: 1 });
  await completeSignIn({ error_code: 0, data: teacher }, roads.password);
  expect(callWebAPI).toHaveBeenCalledExactlyOnceWith("get_tour_user_data");
});
