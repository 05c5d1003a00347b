import { beforeEach, expect, test, vi } from "vitest";
import { callWebAPI } from "../../core/server/api";
import * as reports from "./report";

vi.mock("../../core/server/api", async (original) => ({
  ...(await original<typeof import("../../core/server/api")>()),
  callWebAPI: vi.fn(),
}));

// What they send is the type checker's matter.
const nothing = {} as never;
const reply = (data: unknown) =>
  vi.mocked(callWebAPI).mockResolvedValue({ error_code: 0, data } as never);
const values = (cards: { value: unknown }[] | undefined) => cards?.map(({ value }) => value);

beforeEach(() => reply(null));

test("a school without data says so in each figure", async () => {
  const missing = (count: number) => Array.from({ length: count }, () => "N/A");
  expect(values(await reports.getDashboardPerformanceSummary(nothing))).toEqual(missing(3));
  expect(values(await reports.getDashboardAssignmentStats(nothing))).toEqual(missing(3));
  expect(values(await reports.getPrincipalDashboardSummary(nothing))).toEqual(missing(3));
  expect(values(await reports.myTeachersSummary(nothing))).toEqual(missing(3));
  const subject = await reports.subjectWiseSummary(nothing);
  expect([values(subject?.averages), values(subject?.counts)]).toEqual([missing(4), missing(4)]);
});

test("rings take the averages as they come, cards round them", async () => {
  reply({ summary: [{ lessons_completions: 72.456 }, {}, { attendance_avg: 90 }] });
  const fields = { attendance_mode: 1 } as never;
  expect(values(await reports.getDashboardPerformanceSummary(fields))).toEqual([
    "72.5%",
    "N/A",
    "90%",
    "N/A",
  ]);
  expect((await reports.getDashboardPerformanceSummary(fields, true))?.[0].value).toBe(72.456);
});
