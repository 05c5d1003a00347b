/*
 * Leaves a principal's and a head's page open over the turn of a year and checks that both ask the
 * server again for the new period. The clock is set before the page is rendered, so the first
 * request belongs to the old day. A focus event then follows the second change of date.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { PRINCIPAL_FILTER } from "../core/constants";
import { persistFilter } from "../core/filters";
import { holdReplies } from "../core/server/replies.fixture";
import { userStore } from "../core/stores";
import HeadDashboard from "./heads/HeadDashboard.svelte";
import MyTeachers from "./principal/MyTeachers.svelte";

function comeBackOn(day: string) {
  vi.setSystemTime(new Date(`${day}T08:00:00`));
  dispatchEvent(new Event("focus"));
}

test.each([
  [
    "principal",
    MyTeachers,
    "principal/myteachers/summary",
    { start_date: "2026-12-25", end_date: "2026-12-31" },
    { start_date: "2026-12-29", end_date: "2027-01-04" },
  ],
  [
    "networkhead",
    HeadDashboard,
    "networkhead/dashboard/summary",
    { month: 12, year: 2026 },
    { month: 1, year: 2027 },
  ],
])("a %s who left the page open finds the new day's figures", async (role, Page, api, old, now) => {
  // Only Date is replaced, so real timers and promises still run while the test waits for
  // requests.
  vi.useFakeTimers({ toFake: ["Date"] });
  vi.spyOn(document, "hasFocus").mockReturnValue(true);
  const server = holdReplies();
  userStore.set({ active_role: role, institution_id: 1, auth_token: "T" });
  // Both ends count: "6 days" back from 31 December gives 25 December, and from 4 January gives 29
  // December.
  persistFilter({ selectedWeek: "6 days" }, PRINCIPAL_FILTER);
  comeBackOn("2026-12-31");
  render(Page);
  expect((await server.next(api)).params).toMatchObject(old);
  comeBackOn("2027-01-04");
  expect((await server.next(api)).params).toMatchObject(now);
  vi.useRealTimers();
});
