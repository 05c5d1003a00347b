import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { chooseLanguage, LanguageEnum } from "../../core/language";
import { holdReplies } from "../../core/server/replies.fixture";
import { routerStore, updateRouterStore, userStore } from "../../core/stores";
import { eventDateLine } from "./event-date-line";
import EventDetails from "./EventDetails.svelte";

let server: ReturnType<typeof holdReplies>;

const event = (title: string) => ({
  title,
  event_url: `https://meet.test/${title}`,
  start_date: "2026-01-05T00:00:00",
  recurring_start_time: "11:00:00",
  recurring_end_time: "12:00:00",
});

beforeEach(() => {
  server = holdReplies();
  userStore.set({ user_id: 2, active_role: "teacher", time_zone: "Asia/Karachi" });
  history.replaceState(null, "");
  routerStore.set({ recurring_event_id: 1, assignment_id: 10 });
});

test("a teacher deletes the event that is shown, whatever was opened before", async () => {
  render(EventDetails);
  const first = await server.next("class/event/details");
  updateRouterStore({ recurring_event_id: 2, assignment_id: 20 });
  const second = await server.next("class/event/details");
  expect(second.params).toMatchObject({ recurring_event_id: 2, assignment_id: 20 });
  await second.reply(event("Chess"));
  await first.reply(event("Science"));
  await expect.element(page.getByRole("heading", { name: "Chess" })).toBeVisible();
  await expect.element(page.getByText("Monday, January 5, 2026 4:00 PM - 5:00 PM")).toBeVisible();

  await page.getByRole("button", { name: "More" }).click();
  await page.getByRole("button", { name: "Delete" }).click();
  await page.getByRole("dialog").getByRole("button", { name: "Delete" }).click();
  const deleted = await server.next("teacher/class/event/delete");
  expect(deleted.params).toMatchObject({ recurring_event_id: 2 });
  await deleted.reply(undefined);
  expect(location.pathname).toBe("/teacher/assignments");

  // The browser's way back.
  history.replaceState(null, "", "/teacher/event/details");
  render(EventDetails);
  expect(location.pathname).toBe("/teacher/assignments");
  expect(server.waiting()).toEqual([]);
});

test("a link counts as copied only when it was", async () => {
  userStore.set({ active_role: "learner" });
  const write = vi.spyOn(navigator.clipboard, "writeText").mockRejectedValue(new Error("no"));
  vi.spyOn(document, "execCommand").mockReturnValue(false);
  render(EventDetails);
  await (await server.next("class/event/details")).reply(event("Chess"));
  expect(page.getByRole("button", { name: "More" }).elements()).toEqual([]);
  const copy = page.getByRole("button", { name: "Copy Link" });
  await copy.click();
  await expect.poll(() => write.mock.calls).toEqual([["https://meet.test/Chess"]]);
  await expect.element(copy).toBeVisible();
  write.mockResolvedValue();
  await copy.click();
  await expect.element(page.getByRole("button", { name: "Copied!" })).toBeVisible();
});

test.each([
  [{ recurring_start_time: "23:30:00" }, "Tuesday, January 6, 2026 4:30 AM - 5:00 PM"],
  [{ recurring_end_time: "" }, "Date and time information unavailable"],
  [{ start_date: "soon" }, "Invalid date format"],
])("an event with %j takes place: %s", (fields, line) => {
  expect(eventDateLine({ ...event("Chess"), ...fields })).toBe(line);
});

test("a learner reads in Pashto when an event takes place", async () => {
  await chooseLanguage(LanguageEnum[1]);
  const line = eventDateLine({ ...event("Chess"), recurring_start_time: "07:00:00" });
  await chooseLanguage(LanguageEnum[0]);
  expect(line.replace(/\s/g, " ")).toBe("دوشنبه, جنوري 5, 2026 12:00 غ.و. - 5:00 غ.و.");
});

test("a zone that the device does not know hides no event", () => {
  userStore.set({ user_id: 2, active_role: "teacher", time_zone: "Pakistan Standard Time" });
  expect(eventDateLine(event("Chess"))).toContain("January 5, 2026");
});
