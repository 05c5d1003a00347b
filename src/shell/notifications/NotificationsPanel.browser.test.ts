import { get } from "svelte/store";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-svelte";
import { OFFLINE_TOKEN } from "../../core/constants";
import { navigate, path } from "../../core/router";
import { letDeviceAnswer } from "../../core/server/answering.fixture";
import { API_SERVICE } from "../../core/server/service";
import { setUserStore } from "../../core/stores";
import NotificationsPanel from "./NotificationsPanel.svelte";

const request = vi.spyOn(API_SERVICE, "request");
const asked = () =>
  request.mock.calls.flatMap(([{ api, params }]) =>
    api === "user/notifications" ? [(params as { page: number }).page] : [],
  );

const row = (id: number, message: string, is_read = 0, json_data = "") => ({
  users_notification_id: id,
  sender_profile_image: null,
  message,
  json_data,
  sent_on: new Date().toISOString().slice(0, 19),
  is_read,
});

/** What the server knows, two on a page. */
let rows = [row(0, "")];

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  navigate("/learner/dashboard");
  setUserStore({ active_role: "learner", auth_token: "token" });
  request.mockReset().mockImplementation(async ({ api, params }) => {
    const { page, users_notification_ids } = params as Record<string, number | string>;
    if (api === "notifications/read") {
      rows.find((each) => each.users_notification_id === Number(users_notification_ids))!.is_read =
        1;
      return { error_code: 0, data: {} } as never;
    }
    const result = rows.slice((Number(page) - 1) * 2, Number(page) * 2);
    const data = structuredClone({ result, total_pages: Math.ceil(rows.length / 2) });
    return { error_code: 0, data } as never;
  });
});
afterEach(() => void vi.useRealTimers());

function setVisibility(state: DocumentVisibilityState) {
  vi.spyOn(document, "visibilityState", "get").mockReturnValue(state);
  document.dispatchEvent(new Event("visibilitychange"));
}

test("the bell asks every half minute, but not while the window is hidden or a lesson is open", async () => {
  rows = [row(1, "News")];
  const screen = render(NotificationsPanel);
  await expect.element(screen.getByText("1")).toBeVisible();
  expect(asked()).toHaveLength(1);
  vi.advanceTimersByTime(30_000);
  expect(asked()).toHaveLength(2);

  setVisibility("hidden");
  await vi.waitFor(() => expect(vi.getTimerCount()).toBe(0));
  setVisibility("visible");
  await vi.waitFor(() => expect(asked()).toHaveLength(3));

  navigate("/learner/lesson/player");
  await vi.waitFor(() => expect(vi.getTimerCount()).toBe(0));
  navigate("/learner/classes");
  await vi.waitFor(() => expect(asked()).toHaveLength(4));
  screen.unmount();
  expect(vi.getTimerCount()).toBe(0);
});

test("a press beside the list closes it, and a notification leads away", async () => {
  rows = [
    row(1, "Old", 1),
    row(2, '<b>New</b><img src="x" onerror="document.title = 1">', 0, '{"assignment_type": 3}'),
  ];
  const screen = render(NotificationsPanel);
  const bell = screen.getByRole("button", { name: "Notifications" });
  await bell.click();
  await expect.element(screen.getByRole("listitem").first()).toHaveTextContent("New");
  expect(screen.container.querySelector("[onerror]")).toBeNull();
  document.body.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
  await expect.element(screen.getByText("New")).not.toBeInTheDocument();
  expect(document.body).not.toHaveClass("lock-scroll-notifications");

  await bell.click();
  expect(document.body).toHaveClass("lock-scroll-notifications");
  await userEvent.tab();
  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByText("New")).not.toBeInTheDocument();
  await expect.element(bell).toHaveFocus();

  await bell.click();
  await screen.getByText("New").click();
  await expect.element(screen.getByText("New")).not.toBeInTheDocument();
  expect(get(path)).toBe("/learner/assignments");
  expect(rows[1].is_read).toBe(1);
});

test("on its own page the list grows, and one without a link is marked as read where it stands", async () => {
  rows = [row(1, "First"), row(2, "Second", 1), row(3, "Third"), row(4, "Fourth")];
  const screen = render(NotificationsPanel, { fullPage: true });
  const texts = () =>
    screen
      .getByRole("listitem")
      .elements()
      .map((card) => card.querySelector("bdi")?.textContent);
  await expect.poll(texts).toEqual(["First", "Second"]);

  const more = screen.getByRole("button", { name: "Show more" });
  request.mockRejectedValueOnce(new Error("offline"));
  await more.click();
  await expect.element(page.getByText("Unable to connect to the server")).toBeVisible();
  // Somebody has written meanwhile, which pushes "Second" to the next page.
  rows.unshift(row(5, "Newest"));
  await more.click();
  await expect.poll(texts).toEqual(["First", "Third", "Second"]);

  await screen.getByText("First").click();
  await expect.poll(texts).toEqual(["Third", "First", "Second"]);
  expect(asked()).toEqual([1, 2, 2, 2]);
  expect(get(path)).toBe("/learner/dashboard");
});

test("without a connection its own page says that nothing came, until the server answers again", async () => {
  rows = [row(1, "First")];
  letDeviceAnswer(true);
  setUserStore({ active_role: "learner", auth_token: OFFLINE_TOKEN });
  const screen = render(NotificationsPanel, { fullPage: true });
  await expect.element(screen.getByRole("button", { name: "Retry" })).toBeVisible();
  letDeviceAnswer(false);
  setUserStore({ active_role: "learner", auth_token: "token" });
  await expect.element(screen.getByText("First")).toBeVisible();
});
