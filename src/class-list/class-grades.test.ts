import { expect, test } from "vitest";
import { holdReplies } from "../core/server/replies.fixture";
import { getClassGrades } from "./class-grades";

test("grades are offered once, in their order, with all that is taught in them", async () => {
  const server = holdReplies();
  const grades = getClassGrades(1001);
  const row = (grade: string, section: string, subject?: string) => ({ grade, section, subject });
  await (
    await server.next("admin/institute/classes")
  ).reply([
    row("KG", "A", "Games"),
    row("10", "A", "Maths"),
    row("9", "B", "English"),
    row("10", "C", "Science"),
    row("10", "D"),
  ]);
  expect((await grades).map(({ value, subject }) => [value, subject])).toEqual([
    ["-1", "all"],
    ["9", ["english"]],
    ["10", ["maths", "science"]],
    ["KG", ["games"]],
  ]);
});
