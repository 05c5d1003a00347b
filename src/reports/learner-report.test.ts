import { expect, test, vi } from "vitest";
import { callWebAPI } from "../core/server/api";
import { getLessonTotals, getOverview, lessonColumns, type LessonRow } from "./learner-report";

vi.mock("../core/server/api", async (original) => ({
  ...(await original<typeof import("../core/server/api")>()),
  callWebAPI: vi.fn(),
}));

const reply = (data: unknown) =>
  vi.mocked(callWebAPI).mockResolvedValue({ error_code: 0, data } as never);

test("subjects without a score leave the average of the others as it is", async () => {
  const average = async (...scores: unknown[]) => {
    reply({ assignments: scores.map((accuracy) => ({ subject: "Science", accuracy })) });
    return (await getOverview({} as never))?.cards.at(-1)?.value;
  };
  expect(await average(85, "72", null, "null")).toBe("78.5%");
  expect(await average(null)).toBe(0);
});

test("what a record lacks is no fault of the page", async () => {
  reply({ report: [{ lessons_completed: null, total_lessons: 21 }] });
  expect(await getLessonTotals(501)).toEqual({ completed: 0, total: 21 });
  const [, , , day] = lessonColumns;
  expect(day.value({ attempted_on: null } as LessonRow)).toBe("N/A");
});
