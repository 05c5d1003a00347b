import { expect, test, vi } from "vitest";
import "../../texts/english.fixture";
import {
  gradeOf,
  type LearnerAssignmentRecord,
  learnerDateLine,
  learnerGradeBadge,
  modulesOf,
} from "./record";

vi.hoisted(() => {
  vi.stubEnv("TZ", "Asia/Kabul");
  vi.useFakeTimers({ now: new Date("2026-05-10T08:00:00Z") });
});

const [AUTO_GRADED, UNGRADED, GRADED] = [0, 1, 2];
const [NEW, SUBMITTED, COMPLETED, RESUBMISSION] = [0, 1, 2, 3];

const record = (
  assignment_type: number,
  assignment_status: number,
  fields: Partial<LearnerAssignmentRecord> = {},
): LearnerAssignmentRecord => ({
  assignment_id: 5,
  id: 5,
  author_id: 2,
  user_id: 7,
  assignment_title: "Essay",
  assignment_type,
  assignment_status,
  start_date: "2026-05-01T04:30:00",
  due_date: "2026-05-11T19:29:00",
  submitted_on: "2026-05-09T19:30:00",
  earned_score: 7.456,
  total_score: 10,
  ...fields,
});

const entry = { rubric_id: 1, user_id: 7, EarnedCriterion_Level_id: 1 };
const rubric_earned_score = JSON.stringify([
  { ...entry, criterion_id: 1, EarnedScore: 3, total_criterion_points: 4 },
  { ...entry, criterion_id: 2, EarnedScore: 0, total_criterion_points: 5 },
]);

test.each([
  [UNGRADED, NEW, {}, "Assigned on 01/05/2026, 09:00 AM", ""],
  [GRADED, NEW, {}, "Submission due on tomorrow, 11:59 PM", "Unsubmitted"],
  [GRADED, SUBMITTED, {}, "Submitted on today, 12:00 AM", "Submitted"],
  [GRADED, COMPLETED, {}, "Graded on tomorrow, 11:59 PM", "7.456/10"],
  [GRADED, COMPLETED, { rubric_earned_score }, "Graded on tomorrow, 11:59 PM", "37.50/10"],
  [GRADED, RESUBMISSION, { due_date: null }, "", ""],
  [AUTO_GRADED, SUBMITTED, {}, "Submitted on today, 12:00 AM", "No Grade"],
  [AUTO_GRADED, COMPLETED, {}, "Graded on tomorrow, 11:59 PM", "7.46/10"],
])("type %i in status %i with %j reads: %s %s", (type, status, fields, line, badge) => {
  const shown = record(type, status, fields);
  expect([learnerDateLine(shown), learnerGradeBadge(shown)]).toEqual([line, badge]);
});

test("work that was given back names the teacher, work that grades itself the learner", () => {
  const names = { full_name: "Author", scored_by_name: "Marker", completed_on: "2026-05-10" };
  const user = { full_name: "Learner" };
  expect(gradeOf(record(GRADED, SUBMITTED, names), user)).toBeUndefined();
  expect(gradeOf(record(GRADED, COMPLETED, names), user)).toMatchObject({
    full_name: "Marker",
    line: "graded this assignment 7.46/10",
  });
  expect(gradeOf(record(AUTO_GRADED, COMPLETED, names), user)).toMatchObject({
    full_name: "Learner",
    line: "has scored in this assignment 7.46/10",
  });
});

test("a damaged list of modules is an empty one, and an assignment in it is left out", () => {
  const stored = JSON.stringify([{ content_type: "assignment" }, { content_type: "DOCUMENT" }]);
  const lists = [stored, "{", "null", null].map((assignment_json_data) =>
    modulesOf(record(GRADED, NEW, { assignment_json_data })),
  );
  expect(lists).toEqual([[{ content_type: "DOCUMENT" }], [], [], []]);
});
