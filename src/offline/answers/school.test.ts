import { beforeEach, expect, test } from "vitest";
import { host, useHost } from "../../core/host/host";
import { ask, day, farid, openSchool, put, zarmina } from "./school.fixture";

beforeEach(async () => void (await openSchool()));

const EVERYBODY = {
  page: 1,
  institution_id: 1,
  class_code: "",
  username: "",
  grade: "",
  subject: "",
  email: "",
  full_name: "",
  is_unenrolled_students: false,
};
const names = async (filters: object) =>
  (await ask("get_user", { ...EVERYBODY, ...filters })).result.map(
    ({ username }: { username: string }) => username,
  );

test("the list of users finds them by what is asked for", async () => {
  expect(await names({})).toEqual(["farid", "idris", "zarmina"]);
  expect(await names({ username: "ARI" })).toEqual(["farid"]);
  expect(await names({ email: "%" })).toEqual([]);
  expect(await names({ class_code: "MATHS7A" })).toEqual(["farid", "zarmina"]);
  const { result, total_pages } = await ask("get_user", { ...EVERYBODY, subject: "Maths" });
  expect(total_pages).toBe(1);
  expect(result[0]).toMatchObject({
    learner_class_codes: null,
    teacher_class_codes: null,
    class_teacher_grade: "7",
    class_teacher_section: "A",
  });
  expect(result[1]).toMatchObject({ learner_class_codes: "MATHS7A", class_teacher_grade: null });
  expect(result[0]).not.toHaveProperty("pwd");
});

test("only learners and teachers can lack a class", async () => {
  const user = { institution_id: 1, school_family_id: 2, pwd: "", email: "" };
  await put(
    "users",
    { ...user, id: 30, username: "new", roles: "cd,learner" },
    { ...user, id: 31, username: "admin", roles: "campusadmin" },
    { ...user, id: 32, username: "class teacher", roles: "teacher" },
  );
  await put("users_classes", { user_id: 32, class_id: 501, role: 2, institution_id: 1 });
  expect(await names({ is_unenrolled_students: true })).toEqual(["class teacher", "new"]);
});

test("people see the classes that run today, in the role in which they work", async () => {
  const subjects = async (person?: object) =>
    (await ask("classes", {}, person)).map(({ subject }: { subject: string }) => subject);
  expect(await subjects()).toEqual(["Science", "Maths"]);
  expect(await subjects(farid)).toEqual(["Science"]);
  await put("classes", {
    id: 504,
    institution_id: 1,
    subject: "Art",
    start_date: day(1),
    end_date: day(9),
  });
  await put("users_classes", { user_id: 20, class_id: 504, role: 1, institution_id: 1 });
  expect(await subjects(farid)).toEqual(["Science"]);
});

test("long lists come in pages, the newest first", async () => {
  const more = Array.from({ length: 28 }, (_, index) => ({
    id: 600 + index,
    institution_id: 1,
    class_code: `X${index}`,
  }));
  await put("classes", ...more);
  const last = await ask("get_class", { institution_id: 1, page: 2, is_active: "" });
  expect(last.result).toHaveLength(1);
  expect(last).toMatchObject({ result: [{ id: 501, course: 71, alias: null }], total_pages: 2 });
  const found = await ask("get_class", { institution_id: 1, page: 1, name: "x2", is_active: 1 });
  expect(found.result.map(({ class_code }: { class_code: string }) => class_code)).toEqual([
    "X27",
    "X26",
    "X25",
    "X24",
    "X23",
    "X22",
    "X21",
    "X20",
    "X2",
  ]);
  expect(await ask("get_class", { institution_id: 1, page: 1, is_active: 0 })).toEqual({
    result: [],
    total_pages: 0,
  });
});

test("the courses of the campus and of the device", async () => {
  expect(await ask("campus_lessons", {})).toEqual([
    { grade: "7", subject: "Science", cms_course_id: 71 },
    { grade: "7", subject: "Maths", cms_course_id: 72 },
    { grade: "7", subject: "History", cms_course_id: 72 },
  ]);
  expect((await ask("patch_lessons", { title: "", grade: "", subject: "" })).results).toHaveLength(
    2,
  );
  expect(
    (await ask("patch_lessons", { title: "sci", grade: "7", subject: "" })).results,
  ).toMatchObject([{ title: "Science 7", image: null }]);
});

test("a phone says of a teacher's school only what it knows", async () => {
  const shell = host;
  useHost({ ...host, followsConnection: true });
  const teacher = { ...farid, active_role: "teacher" };
  await expect(ask("teacher_assignments", {}, teacher)).rejects.toThrow("No reply came.");
  await expect(ask("classes", {}, { ...teacher, user_id: 99 })).rejects.toThrow("No reply came.");
  expect(await ask("classes", {}, teacher)).toHaveLength(1);
  useHost(shell);
});

test("a school's computer has no empty list of classes for people it has never heard of", async () => {
  const unknown = { ...zarmina, user_id: 99 };
  const browser = host;
  useHost({ ...host, shell: { send() {}, listen: () => () => {} } });
  await expect(ask("classes", {}, unknown)).rejects.toThrow("No reply came.");
  expect(await ask("classes", {}, zarmina)).toHaveLength(2);
  useHost(browser);
});
