import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { holdReplies } from "../../core/server/replies.fixture";
import { subjectsStore, updateUserStore, userStore } from "../../core/stores";
import Attendance from "./Attendance.svelte";

const room = {
  class_id: 3,
  subject: "Maths",
  grade: "9",
  section: "A",
  start_date: "2026-01-15",
  end_date: "2030-12-31",
};
const TODAY = "2026-03-05";

const row = (user_id: number, full_name: string, fields = {}) => ({
  user_id,
  full_name,
  attendance_date: TODAY,
  enrollment_date: "2026-01-15T00:00:00",
  attendance_details_id: null,
  attendance_status: null,
  ...fields,
});
const register = (...result: object[]) => ({
  attendance_id: 77,
  class_average_current_month: 87.5,
  result,
});
const DATA = "classteacher/attendance/data";

let server: ReturnType<typeof holdReplies>;
/** Everybody's marks wait for their own. */
let user_id = 100;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["Date"], now: new Date(`${TODAY}T09:00:00`) });
  server = holdReplies();
  userStore.set({ user_id: ++user_id, active_role: "teacher", institution_id: 1, auth_token: "T" });
  subjectsStore.set(null);
});

test("the next mark of a learner waits for the last, and a refused one can be sent again", async () => {
  const screen = render(Attendance);
  await (await server.next("classes")).reply([room]);
  const newcomer = row(9, "Roya", { enrollment_date: "2026-03-06" });
  const absent = row(8, "Omar", { attendance_status: 2, attendance_details_id: 5 });
  await (await server.next(DATA)).reply(register(row(7, "Zarmina"), absent, newcomer));
  await expect.element(screen.getByText("87.50%")).toBeVisible();
  await expect.element(screen.getByText("33%")).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Present" }).last()).toBeDisabled();

  const zarmina = screen.getByRole("group", { name: "Zarmina" });
  await zarmina.getByText("Present").click();
  await zarmina.getByText("Leave").click();
  const first = await server.next("classteacher/attendance/assign");
  expect(first.params).toMatchObject({
    attendance_date: TODAY,
    user_id: 7,
    attendance_status: 1,
    attendance_id: 77,
    attendance_details_id: 0,
    total_students: 3,
    present_students: 1,
    absent_students: 1,
  });
  expect(server.waiting()).toEqual([]);
  await first.reply({ user_id: 7, attendance_detail_id: 50 });
  const second = await server.next("classteacher/attendance/assign");
  expect(second.params).toMatchObject({ attendance_status: 3, attendance_details_id: 50 });
  await second.reply({}, -1);
  await screen.getByRole("button", { name: "Retry" }).click();
  const again = await server.next("classteacher/attendance/assign");
  expect(again.params).toMatchObject({ attendance_status: 3, attendance_details_id: 50 });
  expect(screen.getByRole("button", { name: "Retry" }).query()).toBeNull();
});

test("marks of a lost line reach the school when it answers again, also from another class", async () => {
  let isServerThere = false;
  vi.spyOn(window, "fetch").mockImplementation(async () => {
    if (!isServerThere) throw new TypeError("no line");
    return new Response();
  });
  const screen = render(Attendance);
  await (await server.next("classes")).reply([room, { ...room, class_id: 4, section: "B" }]);
  const open = (await server.next(DATA)).reply;
  await open(register(row(7, "Zarmina"), row(8, "Omar"), row(9, "Laila")));
  await screen.getByRole("group", { name: "Zarmina" }).getByText("Present").click();
  await (await server.next("classteacher/attendance/assign")).fail();
  await expect.element(screen.getByRole("button", { name: "Retry" })).toBeVisible();
  await screen.getByRole("group", { name: "Omar" }).getByText("Present").click();
  const omar = await server.next("classteacher/attendance/assign");
  await omar.reply({ user_id: 8, attendance_detail_id: 51 });
  // For the average, which this test leaves alone.
  await (await server.next(DATA)).fail();
  await screen.getByRole("group", { name: "Laila" }).getByText("Absent").click();
  const laila = await server.next("classteacher/attendance/assign");
  await screen.getByRole("combobox").click();
  await screen.getByRole("option", { name: "Maths 9 B" }).click();
  await (await server.next(DATA)).reply(register(row(7, "Zarmina")));

  isServerThere = true;
  vi.setSystemTime(new Date(`${TODAY}T09:01:00`));
  dispatchEvent(new Event("online"));
  // Her first mark may have arrived, and must not count twice.
  const stored = row(7, "Zarmina", { attendance_details_id: 50, attendance_status: 1 });
  const look = async () => (await server.next(DATA)).reply;
  await (
    await look()
  )(register(stored));
  const zarmina = await server.next("classteacher/attendance/assign");
  expect(zarmina.params).toMatchObject({ attendance_details_id: 50, present_students: 2 });
  await zarmina.reply({ user_id: 7, attendance_detail_id: 50 });
  const present = screen.getByRole("group", { name: "Zarmina" }).getByText("Present");
  await expect.element(present).toHaveAttribute("aria-pressed", "false");

  // Some requests are given up long after the line is back.
  await laila.fail();
  await (
    await look()
  )(register(stored, row(9, "Laila")));
  const again = await server.next("classteacher/attendance/assign");
  expect(again.params).toMatchObject({ user_id: 9, attendance_status: 2 });
  expect(again.params.attendance_details_id).toBe(0);

  // Whoever signs in next sends no mark of somebody else's.
  isServerThere = false;
  vi.setSystemTime(new Date(`${TODAY}T09:02:00`));
  await again.fail();
  updateUserStore({ user_id: 2 });
  isServerThere = true;
  dispatchEvent(new Event("online"));
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(server.waiting()).toEqual([]);

  // It goes out once its teacher is back.
  updateUserStore({ user_id });
  await screen.getByRole("combobox").click();
  await screen.getByRole("option", { name: "Maths 9 A" }).click();
  for (let asked = 0; asked < 2; asked++) {
    await (await server.next(DATA)).reply(register(stored, row(9, "Laila")));
  }
  const last = await server.next("classteacher/attendance/assign");
  expect(last.params).toMatchObject({ user_id: 9, attendance_status: 2 });
});

test("of two classes with one name the chosen one's register opens, on the day that is named", async () => {
  const screen = render(Attendance);
  const newClass = { ...room, class_id: 5, section: "B", start_date: TODAY };
  await (await server.next("classes")).reply([room, { ...room, class_id: 4 }, newClass]);
  await (await server.next(DATA)).reply(register(row(7, "Zarmina")));
  await screen.getByRole("combobox").click();
  await screen.getByRole("option", { name: "Maths 9 A" }).last().click();
  const other = await server.next(DATA);
  expect(other.params.class_id).toBe(4);
  await other.reply(register(row(8, "Omar")));
  await expect.element(screen.getByText("Omar")).toBeVisible();

  expect(screen.getByRole("button", { name: "Next" }).query()).toBeNull();
  await screen.getByRole("button", { name: "Previous" }).click();
  const before = await server.next(DATA);
  expect(before.params.attendance_date).toMatch(/^2026-03-04T09:00:00/);
  await expect.element(screen.getByText("Wednesday, Mar 4, 2026")).toBeVisible();
  await before.reply({}, -1);
  await expect.element(screen.getByText("Thursday, Mar 5, 2026")).toBeVisible();

  await screen.getByRole("combobox").click();
  await screen.getByRole("option", { name: "Maths 9 B" }).click();
  await (await server.next(DATA)).reply({}, -1);
  await expect.element(screen.getByRole("combobox")).toHaveTextContent("Maths 9 A");
  await expect.element(screen.getByRole("button", { name: "Previous" })).toBeVisible();
});

test("the average of the month follows what is marked, also while it is asked for", async () => {
  const screen = render(Attendance);
  await (await server.next("classes")).reply([room]);
  await (await server.next(DATA)).reply(register(row(7, "Zarmina"), row(8, "Omar")));
  const mark = async (name: string, user_id: number) => {
    await screen.getByRole("group", { name }).getByText("Present").click();
    const call = await server.next("classteacher/attendance/assign");
    await call.reply({ user_id, attendance_detail_id: user_id });
  };
  const tell = async (class_average_current_month: number) => {
    const rows = register(row(7, "Zarmina"), row(8, "Omar"));
    await (await server.next(DATA)).reply({ ...rows, class_average_current_month });
    await expect.element(screen.getByText(`${class_average_current_month}%`)).toBeVisible();
  };
  await mark("Zarmina", 7);
  await mark("Omar", 8);
  await tell(88.25);
  await tell(88.75);
  expect(server.waiting()).toEqual([]);
});

test("a mark for the day before leaves that of today as it is", async () => {
  const screen = render(Attendance);
  const open = async (attendance_date: string) =>
    (await server.next(DATA)).reply(register(row(7, "Zarmina", { attendance_date })));
  const mark = async () => {
    await screen.getByRole("group", { name: "Zarmina" }).getByText("Present").click();
    return server.next("classteacher/attendance/assign");
  };
  await (await server.next("classes")).reply([room]);
  await open(TODAY);
  await (await mark()).reply({ user_id: 7, attendance_detail_id: 50 });
  await (await server.next(DATA)).fail();
  await screen.getByRole("button", { name: "Previous" }).click();
  await open("2026-03-04");
  const { params } = await mark();
  expect(params).toMatchObject({ attendance_date: "2026-03-04", attendance_details_id: 0 });
});

test("a page that was left open has what others have marked, and overnight turns to the new day", async () => {
  const screen = render(Attendance);
  await (await server.next("classes")).reply([room]);
  await (await server.next(DATA)).reply(register(row(7, "Zarmina")));
  document.dispatchEvent(new Event("visibilitychange"));
  const marked = row(7, "Zarmina", { attendance_status: 1, attendance_details_id: 50 });
  await (await server.next(DATA)).reply(register(marked));
  const present = screen.getByRole("button", { name: "Present" });
  await expect.element(present).toHaveAttribute("aria-pressed", "true");
  vi.setSystemTime(new Date("2026-03-06T07:00:00"));
  document.dispatchEvent(new Event("visibilitychange"));
  const { params } = await server.next(DATA);
  expect(params.attendance_date).toBe("2026-03-06T07:00:00");
  await expect.element(screen.getByText("Friday, Mar 6, 2026")).toBeVisible();
  expect(screen.getByRole("button", { name: "Next" }).query()).toBeNull();
});

test("a learner's summary is that of the month chosen last", async () => {
  const screen = render(Attendance);
  await (await server.next("classes")).reply([room]);
  await (await server.next(DATA)).reply(register(row(7, "Zarmina")));
  await screen.getByRole("button", { name: "Attendance Summary: Zarmina" }).click();
  const march = await server.next("classteacher/attendance/student_report");
  expect(march.params).toMatchObject({ user_id: 7, month: 3, year: 2026 });
  await screen.getByRole("dialog").getByRole("combobox").click();
  await screen.getByRole("option", { name: "January 26" }).click();
  const january = await server.next("classteacher/attendance/student_report");
  expect(january.params.month).toBe(1);
  await expect.poll(() => screen.getByRole("option").elements()).toEqual([]);
  await january.reply({ result: [{ full_name: "Zarmina", presents: 12, absents: 3, leaves: 1 }] });
  await march.reply({ result: [{ full_name: "Zarmina", presents: 4, absents: 0, leaves: 0 }] });
  await expect.element(screen.getByText("12")).toBeVisible();
});

test("a day of last month leaves this month's report within reach", async () => {
  vi.setSystemTime(new Date("2026-03-01T09:00:00"));
  const screen = render(Attendance);
  await (await server.next("classes")).reply([room]);
  await (await server.next(DATA)).reply(register(row(7, "Zarmina")));
  await screen.getByRole("button", { name: "Previous" }).click();
  await (await server.next(DATA)).reply(register(row(7, "Zarmina")));
  await screen.getByRole("button", { name: "Attendance Report" }).click();
  const months = screen.getByRole("dialog").getByRole("combobox");
  await expect.element(months).toHaveTextContent("March 26");
});

test.each([
  ["no class", { attendance_mode: 2 }, []],
  ["no attendance", { attendance_mode: 0 }, [room]],
  ["somebody else's class", { attendance_mode: 1, class_teacher_class_id: 4 }, [room]],
])("with %s there is no register", async (_, fields, classes) => {
  userStore.set({ active_role: "teacher", institution_id: 1, auth_token: "T", ...fields });
  const screen = render(Attendance);
  await (await server.next("classes")).reply(classes);
  await expect.element(screen.getByText("No class assigned for attendance")).toBeVisible();
  expect(server.waiting()).toEqual([]);
});
