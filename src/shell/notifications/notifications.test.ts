import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { navigate } from "../../core/router";
import { commonStore, routerStore, subjectsStore, userStore } from "../../core/stores";
import { linkOf, messageOf, type NotificationLink, openLink } from "./notifications";

vi.mock("../../core/router", () => ({ navigate: vi.fn() }));

const row = (message: string, json_data: string | null) => ({
  users_notification_id: 1,
  sender_profile_image: null,
  message,
  json_data,
  sent_on: "2026-03-01T10:00:00",
  is_read: 0,
});

beforeEach(() => {
  vi.mocked(navigate).mockClear();
  userStore.set({ active_role: "teacher", time_zone: "Asia/Kabul" });
  routerStore.set({});
});

test.each<[string, object | string | null, string]>([
  [
    "Meet on {START_DATE} at {START_TIME}",
    { assignment_type: 3, start_date: "2026-03-05T06:00:00", start_time: "10:00:00" },
    "Meet on 5 March at 2:30 PM",
  ],
  [
    "Meet on {START_DATE} at {START_TIME}",
    { assignment_type: 3, start_date: "2026-03-05T00:00:00", start_time: "21:00:00" },
    "Meet on 6 March at 1:30 AM",
  ],
  ["Meet on {START_DATE}.", { assignment_type: 3, start_date: "soon" }, "Meet on ."],
  ["Due {DUE_DATE}", { assignment_id: 4, due_date: "2026-03-05T11:30:00" }, "Due 05/03/2026, "],
  ["Hello", "no record", "Hello"],
  ["Hello", null, "Hello"],
])("%s is filled in for the reader", (message, link, shown) => {
  const json = typeof link === "object" && link ? JSON.stringify(link) : link;
  expect(messageOf(row(message, json)).replace("\u202f", " ")).toContain(shown);
});

test.each<[string, NotificationLink, string[], object]>([
  [
    "a post of a class that nobody knows",
    { class_id: 5, post_id: 8 },
    ["/teacher/class/dashboard"],
    { class_id: 5, selectedTab: 0, isFromGotoPost: true },
  ],
  [
    "an assignment",
    { assignment_id: 4, assignment_type: 2, sender_id: 1 },
    ["/teacher/assignments/detail"],
    { assignment_id: 4, user_id: 1, back_url: "/teacher/dashboard" },
  ],
  [
    "an event",
    { assignment_id: 4, assignment_type: 3, recurring_event_id: 6 },
    ["/teacher/event/details"],
    { assignment_id: 4, recurring_event_id: 6 },
  ],
  ["an event without a page", { assignment_type: 3 }, ["/teacher/assignments"], {}],
  ["a completed course", { eventItemE: "CourseCompletion" }, ["/learner/performance"], {}],
  [
    "a post about an assignment and its certificate",
    { post_id: 8, assignment_id: 4, eventItemE: "CourseCompletionCertificate" },
    [
      "/teacher/class/dashboard",
      "/teacher/assignments/detail",
      "/teacher/settings?get_route=certificates",
    ],
    { assignment_id: 4 },
  ],
  ["nothing", linkOf(row("", "[1")), [], {}],
])("%s is opened where it stands", (_, link, addresses, context) => {
  expect(openLink(link)).toBe(addresses.length > 0);
  expect(vi.mocked(navigate).mock.calls.map(([address]) => address)).toEqual(addresses);
  expect(get(routerStore)).toMatchObject(context);
});

test("a post's class is named as in the list of classes", () => {
  subjectsStore.set({
    assignments: [
      { class_id: 5, label: "Science 7 A", subject: "Science", cms_course_id: 71 },
    ] as never,
  });
  userStore.set({ active_role: "learner" });
  openLink({ class_id: "5", post_id: 8 });
  expect(get(routerStore)).toMatchObject({ class_title: "Science", course_id: 71 });
  expect(get(commonStore).post_id).toBe(8);
});
