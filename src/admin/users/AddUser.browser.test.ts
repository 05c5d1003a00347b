import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page, userEvent } from "vitest/browser";
import { keepOpenForms } from "../../core/drafts";
import type { ManagedUser } from "../../core/records";
import { holdReplies } from "../../core/server/replies.fixture";
import { updateUserStore } from "../../core/stores";
import AddUser from "./AddUser.svelte";

let server: ReturnType<typeof holdReplies>;
beforeEach(() => (server = holdReplies()));

const SUBJECTS = [
  "Art",
  "Biology",
  "Chemistry",
  "Dari",
  "English",
  "French",
  "Geography",
  "History",
];

/** Eight classes in each of five sessions, and one more in the third that the learner isn't in. */
const classes = [2022, 2023, 2024, 2025, 2026].flatMap((year) =>
  [...SUBJECTS, ...(year === 2024 ? ["Urdu"] : [])].map((subject) => ({
    class_code: `${subject}-${year - 2019}-A-03${year - 2000}`,
    subject,
    grade: String(year - 2019),
    section: "A",
    start_date: `${year}-03-21`,
  })),
);
const held = classes.flatMap(({ subject, class_code }) => (subject === "Urdu" ? [] : class_code));

async function open(user: Partial<ManagedUser>, institution_id = 9, more: object[] = []) {
  const userEdit = { id: 5, username: "amina", full_name: "Amina", roles: "learner", ...user };
  updateUserStore({ institution_id, userEdit });
  history.replaceState(null, "", "/campus-admin/adduser/5");
  render(AddUser);
  await (await server.next("admin/institute/classes")).reply([...classes, ...more]);
}

async function choose(name: string, option: string, role: "option" | "checkbox" = "option") {
  await page.getByRole("combobox", { name, exact: true }).click();
  await page.getByRole(role, { name: option, exact: true }).click();
  if (role === "checkbox") await userEvent.keyboard("{Escape}");
}

/** What is sent; without a reply the form stays. */
async function saved() {
  await page.getByRole("button", { name: "Save Changes" }).click();
  const call = await server.next("admin/user/update");
  return String(call.params.learner_class_codes).split(",").sort();
}

test("a learner who moves leaves the classes that were ticked, not those of other sessions", async () => {
  // A class without a start hides nothing.
  await open({ learner_class_codes: held.join() }, 9, [{ ...classes[0], start_date: null }]);
  await expect.element(page.getByRole("combobox", { name: "Session" })).toHaveTextContent("2026");
  expect(await saved()).toEqual([...held].sort());

  await choose("Grade", "5");
  await choose("Section", "A");
  await choose("Session", "2024");
  expect(await saved()).toEqual([...held].sort());
  await choose("Classes", "Urdu-5-A-0324", "checkbox");
  const others = held.filter((code) => !code.endsWith("26"));
  expect(await saved()).toEqual([...others, "Urdu-5-A-0324"].sort());
  await choose("Classes", "Art-5-A-0324", "checkbox");
  const left = others.filter((code) => code !== "Art-5-A-0324");
  expect(await saved()).toEqual([...left, "Urdu-5-A-0324"].sort());
});

test("a transfer replaces one class, and what a dialog leaves unsaved changes none", async () => {
  const codes = ["Art-6-A-0325", "Art-7-A-0326", "Dari-7-A-0326"];
  await open({ learner_class_codes: codes.join() }, 498);
  await page.getByRole("button", { name: "Enroll in Class" }).click();
  await choose("Classes", "French-7-A-0326", "checkbox");
  await page.getByRole("dialog").getByRole("button", { name: "Cancel" }).click();
  expect(await saved()).toEqual(codes);

  await page.getByRole("button", { name: "Migrate to" }).first().click();
  await page.getByRole("button", { name: "English-7-A-0326" }).click();
  await page.getByRole("button", { name: "Proceed" }).click();
  const call = await server.next("learner/performance/migrate");
  expect(call.params).toEqual({
    user_id: "5",
    from_class_code: "Art-7-A-0326",
    to_class_code: "English-7-A-0326",
  });
  await call.reply({});
  expect(await saved()).toEqual(["Art-6-A-0325", "Dari-7-A-0326", "English-7-A-0326"]);

  await page.getByRole("button", { name: "Unenroll" }).first().click();
  await page.getByRole("button", { name: "Continue" }).click();
  // A reply may say no more than that it went well.
  await (await server.next("user/signup/request/unenroll/class")).reply(undefined);
  const update = await server.next("admin/user/update");
  expect(update.params.learner_class_codes).toBe("Art-6-A-0325,English-7-A-0326");
  await update.reply({});
  // Of former sessions the school lists no class.
  await (
    await server.next("principal/v2/user/classes")
  ).reply([{ class_code: "English-7-A-0326", alias: null }]);
  expect(await saved()).toEqual(["Art-6-A-0325", "English-7-A-0326"]);
});

test("a campus that doesn't tell its classes is not taken for one without any", async () => {
  updateUserStore({ institution_id: 9, userEdit: { id: 5, roles: "learner" } });
  history.replaceState(null, "", "/campus-admin/adduser/5");
  render(AddUser);
  await (await server.next("admin/institute/classes")).reply(null, -1);
  await page.getByRole("button", { name: "Retry" }).click();
  await (await server.next("admin/institute/classes")).reply(classes);
  await expect.element(page.getByText("Learner Classes")).toBeVisible();
});

test("a role that was taken away by mistake comes back with its classes", async () => {
  await open({ learner_class_codes: held.join() });
  await choose("ROLES", "Teacher", "checkbox");
  await choose("ROLES", "Learner", "checkbox");
  await expect.element(page.getByText("Learner Classes")).not.toBeInTheDocument();
  await choose("ROLES", "Learner", "checkbox");
  expect(await saved()).toEqual([...held].sort());
});

test("whose class teacher somebody stays is seen, also without a class there", async () => {
  updateUserStore({ attendance_mode: 1 });
  const room = { class_teacher_grade: "5", class_teacher_section: "B" };
  await open({ roles: "teacher", teacher_class_codes: "Art-7-A-0326", ...room });
  const select = (name: string) => page.getByRole("combobox", { name, exact: true });
  await expect.element(select("Grade")).toHaveTextContent("5");
  await expect.element(select("Section")).toHaveTextContent("B");
});

test("what was typed for one campus when the session ended isn't there for the next", async () => {
  history.replaceState(null, "", "/campus-admin/adduser");
  const name = page.getByRole("textbox", { name: "Full Name" });
  for (const [institution_id, found] of [
    [9, ""],
    [8, ""],
    [9, "Nadia Amin"],
  ] as const) {
    updateUserStore({ institution_id });
    const { unmount } = await render(AddUser);
    await expect.element(name).toHaveValue(found);
    if (institution_id === 9) await name.fill("Nadia Amin");
    keepOpenForms();
    await unmount();
  }
});
