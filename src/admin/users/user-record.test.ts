import { expect, test } from "vitest";
import { checkForm } from "../../ui/form-rules";
import {
  newUser,
  savedUser,
  userAsSent,
  userChange,
  userForm,
  userRules,
  withRoles,
} from "./user-record";

test.each([
  ["learner,cd,cr1,cr3", "learner,cd,cr1,cr3"],
  ["cd,learner,cr", "learner,cd,cr"],
  ["campusadmin", "campusadmin"],
])("the roles %s go back as %s", (stored, sent) => {
  expect(userAsSent(userForm(9, { id: 1, roles: stored })).roles).toBe(sent);
});

test("a record goes back as it came, without what only the religious-studies school keeps", () => {
  const metadata =
    '{"learner":{"grade":"7","session":"2026","track":"Arts"},"teacher":{},"seen":1}';
  const stored = {
    username: "amina",
    email: "amina@school.test",
    full_name: "Amina",
    learner_class_codes: "",
    teacher_class_codes: "",
    class_teacher_grade: "5",
    class_teacher_section: "B",
  };
  const access = { cms_grades_access: "5,Grade 13", cms_subjects_access: "mathematics,Weaving" };
  const user = { id: 1, roles: "learner,cd", metadata, gender: 1, ...stored, ...access };
  expect(userChange(1, userForm(9, user), false)).toEqual({
    ...stored,
    user_id: "1",
    institution_id: "9",
    roles: "learner,cd",
    password: "",
    cms_grades: "5,Grade 13",
    cms_subjects: "Mathematics,Weaving",
    metadata,
  });
  expect(userChange(1, userForm(9, user), true)).toMatchObject({ gender: 1, language: -1 });
});

test("a form that is opened again after it was saved holds what was saved, but no password", () => {
  const user = { id: 1, roles: "learner,cd,cr1,cr3", cms_grades_access: "5", login_type: 0 };
  const form = { ...userForm(9, user), full_name: "Amina", language: 2, password: "secret-2026" };
  const saved = savedUser(user, form);
  expect(userForm(9, saved)).toEqual({ ...form, password: "" });
  expect(JSON.stringify(saved)).not.toContain("secret");
});

test("whoever becomes an author may write for everything, unless somebody has said for what", () => {
  const form = userForm(9, { id: 1, roles: "learner", learner_class_codes: "Science-7-A-0326" });
  const all = { cms_grades: "All", cms_subjects: "All" };
  expect(withRoles(form, ["cd", "learner"])).toMatchObject({ roles: "learner,cd", ...all });
  const known = userForm(9, { id: 1, roles: "cd", cms_grades_access: "5" });
  expect(withRoles(known, ["cd", "cr"])).not.toHaveProperty("cms_grades");
  expect(withRoles(form, ["teacher"])).toMatchObject({
    learner_class_codes: "",
    metadata: { learner: {} },
  });
});

test("a new user needs a password, a known one keeps his", () => {
  const form = { ...newUser(9), full_name: "Amina", roles: "learner" };
  const wrong = (isNew: boolean, typed: object) =>
    Object.entries(checkForm(userRules(isNew, true), { ...form, ...typed }) || {}).flatMap(
      ([field, error]) => (error ? field : []),
    );
  expect(wrong(true, {})).toEqual(["password"]);
  expect(wrong(true, { password: "1234567" })).toEqual(["password"]);
  expect(wrong(false, { username: "amina" })).toEqual([]);
  expect(wrong(false, { email: `${"a".repeat(50_000)}@` })).toEqual(["username", "email"]);
  expect(wrong(false, { username: "amina", roles: "cd" })).toEqual(["cms_grades", "cms_subjects"]);
});
