import { expect, test, vi } from "vitest";
import { callWebAPI } from "../../core/server/api";
import { getActionableReport, getAdminDashboardSummary, getContentUsageReport } from "./report";

vi.mock("../../core/server/api", async (original) => ({
  ...(await original<typeof import("../../core/server/api")>()),
  callWebAPI: vi.fn(),
}));

const reply = (data: unknown) =>
  vi.mocked(callWebAPI).mockResolvedValue({ error_code: 0, data } as never);

test("a campus or a grade without anything has no cards; a single missing figure is told", async () => {
  reply([{ total_learners: 0, total_teachers: "0", total_classes: null }]);
  expect(await getAdminDashboardSummary(false)).toEqual([]);
  reply(null);
  expect(await getContentUsageReport("-1")).toEqual([]);
  reply({ total_videos_watched: 3, total_games_played: 0 });
  const values = (await getContentUsageReport("-1"))?.map(({ value }) => value);
  expect(values).toEqual([3, 0, "N/A", "N/A"]);
});

test("only what waits to be done is told, classes by their alias", async () => {
  const created_on = "2024-03-01 10:00:00";
  reply({
    users_with_no_classes: [],
    classes_with_no_lessons: [
      { alias: "Maps", class_code: "Geography-7-A-0326", created_on },
      { alias: "", class_code: "Pashto-7-A-0326", created_on },
    ],
  });
  const alerts = await getActionableReport();
  expect(alerts).toHaveLength(1);
  expect(alerts?.[0]).toMatchObject({
    text: "classes_no_lessons",
    names: "Maps, Pashto-7-A-0326",
    date: created_on,
  });
});
