import { expect, test, vi } from "vitest";
import { provideTexts } from "../core/language";
import { callWebAPI } from "../core/server/api";
import { getClassLessonSummary, getLessonModules, getLessonModuleSummary } from "./lesson-report";

vi.mock("../core/server/api", async (original) => ({
  ...(await original<typeof import("../core/server/api")>()),
  callWebAPI: vi.fn(),
}));
provideTexts("en", { count_of_total: "{{count}} of {{total}}" }, async () => ({}));

const reply = (data: unknown) =>
  vi.mocked(callWebAPI).mockResolvedValue({ error_code: 0, data } as never);

test("a lesson's contents follow it as a whole, numbered within their kind", async () => {
  const row = (module_order: number, content_type: string) => ({ module_order, content_type });
  reply([
    row(3, "assessment"),
    row(1, "video"),
    row(1, "video"),
    row(2, "html_zip"),
    row(4, "video"),
  ]);
  const modules = await getLessonModules({} as never);
  expect(modules?.map(({ content_type_title: title }) => [title?.value, title?.number])).toEqual([
    ["overall_summary", undefined],
    ["Video", "1"],
    ["Interactive", ""],
    ["Assessment", ""],
    ["Video", "2"],
  ]);
});

test.each([
  ["video", ["12 of 30", "1m 15s", "N/A"]],
  ["e_book", ["12 of 30"]],
  ["assessment", ["12 of 30", "72.46%", "N/A"]],
  ["kampong", ["12 of 30", "72.46%", "N/A"]],
])("the figures of a %s", async (content_type, values) => {
  reply({
    completed_by: 12,
    total_students: 30,
    avg_accuracy: 72.456,
    avg_time_spent_in_seconds: 75,
  });
  const summary = await getLessonModuleSummary({ content_type } as never);
  expect(summary?.cards.map(({ value }) => value)).toEqual(values);
});

test("a class that has done nothing yet stands at 0", async () => {
  reply(null);
  const summary = await getClassLessonSummary({} as never);
  expect(summary?.cards.map(({ value }) => value)).toEqual(["0 of 0", "0%", "0%"]);
  expect(summary?.rows).toEqual([]);
});
