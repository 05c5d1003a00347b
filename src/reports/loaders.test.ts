import { beforeEach, expect, test, vi } from "vitest";
import { provideTexts } from "../core/language";
import { callWebAPI } from "../core/server/api";
import { showToast } from "../core/toast";
import * as loaders from "./loaders";

vi.mock("../core/toast", () => ({ showToast: vi.fn() }));
vi.mock("../core/server/api", async (original) => ({
  ...(await original<typeof import("../core/server/api")>()),
  callWebAPI: vi.fn(),
}));
provideTexts("en", { system_error: "It failed." }, async () => ({}));

// What they send is the type checker's matter.
const nothing = {} as never;
const reply = (data: unknown, error_code = 0) =>
  vi.mocked(callWebAPI).mockResolvedValue({ error_code, data } as never);

beforeEach(() => void vi.mocked(showToast).mockClear());

test("a report without results says so instead of showing figures", async () => {
  reply(null);
  expect(await loaders.learnerClassSummary(nothing)).toEqual([
    { title: "lesson_completion", value: "N/A" },
    { title: "lesson_score", value: "N/A" },
    { title: "assessments", value: "N/A", is_average: false },
    { title: "average_study_time", value: "N/A", is_average: false },
  ]);
  expect(await loaders.learnerClassLessonStats(nothing)).toEqual({ strengths: [], weaknesses: [] });
  expect(await loaders.myStudentClassPerformance(nothing)).toEqual([]);
});

test("a refusal is told, a lost connection was told by the request", async () => {
  reply({}, 1);
  expect(await loaders.learnerClassSummary(nothing)).toBeUndefined();
  reply({}, -1);
  expect(await loaders.learnerClassLessonStats(nothing)).toBeUndefined();
  // Some come with figures all the same.
  reply(undefined, -1);
  expect(await loaders.learnerClassSummary(nothing)).toBeUndefined();
  expect(vi.mocked(showToast).mock.calls).toEqual(Array(3).fill(["It failed."]));
  vi.mocked(callWebAPI).mockRejectedValue(new Error("offline"));
  expect(await loaders.getTimeSpent(nothing)).toBeUndefined();
  expect(await loaders.getLastSyncDate(nothing)).toBeUndefined();
  expect(showToast).toHaveBeenCalledTimes(3);
});

test("attendance is a figure only where it is taken", async () => {
  reply({ report: [{ lessons_completion: 60, avg_attendance: 90 }] });
  const titles = async (attendance_mode: number) =>
    (await loaders.myStudentPerformanceSummary({ attendance_mode } as never))?.map(
      ({ title }) => title,
    );
  expect(await titles(0)).toEqual(["lesson_completion", "lesson_score", "assignment_score"]);
  expect((await titles(1))?.[2]).toBe("attendance");
});

test("a lesson between 60 and 61 is strong and weak", () => {
  const rated = [61, 60.5, 60, 0].map((avg_accuracy) => ({ lesson_name: "", avg_accuracy }));
  const { strengths, weaknesses } = loaders.strengthsAndWeaknesses({
    strength: rated,
    weakness: rated,
  });
  expect(strengths.map((row) => row.avg_accuracy)).toEqual([61, 60.5]);
  expect(weaknesses.map((row) => row.avg_accuracy)).toEqual([60.5, 60, 0]);
});

test("a class is shown with its first teacher, if it has one", async () => {
  const teachers = ['[{"full_name":"Farid"},{"full_name":"Mina"}]', "[]", null];
  reply({ report: teachers.map((list) => ({ teachers: list })) });
  const rows = await loaders.myStudentClassPerformance(nothing);
  expect(rows?.map(({ teacher }) => teacher)).toEqual(["Farid", undefined, undefined]);
});
