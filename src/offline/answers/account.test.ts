/*
 * Puts account operations to the device's own database by name and checks both the replies and the
 * rows they leave behind. A school is opened anew before each test, so a changed password, role or
 * deletion mark does not reach the next one. `ask` hands back the data of a reply without its
 * error code, so a refused sign-in shows here as a missing `user_id`.
 */
import { beforeEach, expect, test } from "vitest";
import { OFFLINE_TOKEN } from "../../core/constants";
import { keepPassword } from "../stored-users";
import { ask, openSchool, put, zarmina } from "./school.fixture";

let database: Awaited<ReturnType<typeof openSchool>>;
beforeEach(async () => void (database = await openSchool()));

// The name matches in either case and also as an e-mail, the digest only letter for letter. The
// fourth name is bound as a value and stays plain text.
test.each([
  ["zarmina", "digest of zarmina", 11],
  ["ZARMINA@school.test", "digest of zarmina", 11],
  ["zarmina", "DIGEST of zarmina", undefined],
  ["x' OR '1'='1", "x' OR '1'='1", undefined],
  ["google", "null", undefined],
])("%s with %j signs in as %s", async (username, password, user_id) => {
  // Whoever signs in elsewhere comes without a password.
  await put("users", { username: "google", pwd: null, email: "" });
  const user = await ask("loginMain", { username, password });
  expect(user.user_id).toBe(user_id);
  expect(user).not.toHaveProperty("pwd");
  if (user_id) expect(user).toMatchObject({ auth_token: OFFLINE_TOKEN, metadata: null });
});

test("a new password replaces the former one on the device", async () => {
  await keepPassword(zarmina.user_id, "new digest");
  const signIn = async (password: string) =>
    (await ask("loginMain", { username: "zarmina", password })).user_id;
  expect(await signIn("new digest")).toBe(zarmina.user_id);
  expect(await signIn("digest of zarmina")).toBeUndefined();
});

test("a profile is stored and answered, and keeps its picture when none is given", async () => {
  const fields = { full_name: "Zarmina's", school_id: 3, gender: 1, phone_number: "93701234567" };
  const { result } = await ask("user_profile_update", { ...fields, profile_image: "a.png" });
  expect(result).toEqual([{ ...fields, profile_image: "a.png" }]);
  // An empty picture is falsy, so the update leaves that column out and "a.png" stays.
  await ask("user_profile_update", { ...fields, profile_image: "" });
  expect((await ask("user_profile", {})).result[0]).toMatchObject({
    full_name: "Zarmina's",
    profile_image: "a.png",
    email: "zarmina@school.test",
  });
  database.exec("UPDATE users SET is_deleted = 1");
  expect((await ask("user_profile", {})).result).toEqual([]);
});

// Only a whole entry of the stored roles counts: "learn" is a part of one and "teacher,learner" is
// two, so both leave "teacher" active.
test.each([
  ["Learner", "Learner"],
  ["learn", "teacher"],
  ["teacher,learner", "teacher"],
])("who switches to %s works as %s", async (role, active) => {
  const tokens = await ask("switch_role", { role }, { ...zarmina, user_id: 20 });
  // The tokens are the same whether or not the role was taken; only the stored column tells.
  expect(tokens).toEqual({
    auth_token: OFFLINE_TOKEN,
    refresh_token: OFFLINE_TOKEN,
    token_exp: "",
  });
  expect(database.selectValue("SELECT active_role FROM users WHERE id = 20")).toBe(active);
});

test("whom the device does not know keeps the session of the school", async () => {
  const stranger = { ...zarmina, user_id: 99 };
  await expect(ask("switch_role", { role: "learner" }, stranger)).rejects.toThrow("No reply came.");
});
