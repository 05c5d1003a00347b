import { expect, test } from "vitest";
import { type TableKind, tableOf, type TableRules } from "./tables";

const RULES: TableRules = {
  hasAttendance: true,
  hasAssignments: true,
  hasScores: true,
  isB2C: false,
  isRenamed: false,
  isForTeacher: false,
};
const table = (kind: TableKind, rules: Partial<TableRules> = {}) =>
  tableOf(kind, { ...RULES, ...rules });

test.each<[TableKind, Partial<TableRules>, string]>([
  ["learners", {}, "name lesson_completion lesson_score attendance assignment_score"],
  [
    "learners",
    { hasAttendance: false, hasAssignments: false, hasScores: false },
    "name lesson_completion lesson_score",
  ],
  [
    "learners",
    { isRenamed: true, isForTeacher: true },
    "name lesson_score lesson_completion assessments_taken",
  ],
  ["teachers", { hasAssignments: false }, "name avg_lesson_score turn_in graded"],
  ["learnerClasses", { hasScores: false }, "classes lesson_completion lesson_score attendance"],
  ["subject", { isRenamed: true }, "teachers lesson_score lesson_completion assessments_taken"],
])("%s with %o has its columns", (kind, rules, titles) => {
  expect(table(kind, rules).columns.map(({ title }) => title)).toEqual(titles.split(" "));
});

test.each([
  [true, "name assignment_score lesson_completion lesson_score attendance"],
  [false, "name lesson_score lesson_completion attendance"],
])("a learner's card begins with the score that counts: assignments %s", (hasScores, titles) => {
  const lines = [...table("learners", { hasScores }).columns].sort(
    (first, second) => (first.onCard?.place ?? 0) - (second.onCard?.place ?? 0),
  );
  expect(lines.map(({ title }) => title)).toEqual(titles.split(" "));
});

test("figures are rounded, a missing one is none", () => {
  const row = { graded: 72.456, lessons_avg_accuracy: "null", assignments_given: 0 };
  const [, score, given, , graded] = table("teachers").columns;
  expect([score, given, graded].map(({ value }) => value(row))).toEqual(["N/A", "0", "72.5%"]);
  expect(graded.onCard?.value?.(row)).toBe("72.5");
});

test("a lesson was attempted on the day that it was here", () => {
  const [, , , day] = table("lessons").columns;
  expect(day.value({ attempted_on: "2026-12-10 23:00:00" })).toBe("December 11th, 2026");
  expect(day.value({ attempted_on: null })).toBe("N/A");
});
