import { expect, test } from "vitest";
import {
  buildRubricState,
  gradeRubric,
  readRubric,
  readRubricEntries,
  type RubricCard,
  rubricMark,
  type RubricUserEntry,
  selectCriterionLevel,
} from "./rubric";

const levels = [{ id: 1, title: "Good", score: 4, description: "" }];
const card: RubricCard = {
  id: 9,
  title: "Essay",
  criterion: [1, 2, 3].map((id) => ({
    id,
    rubric_id: 9,
    title: `${id}`,
    total_points: 4,
    levels,
  })),
};

const entry = (criterion_id: number, fields: Partial<RubricUserEntry>): RubricUserEntry => ({
  user_id: 7,
  assignment_id: 5,
  rubric_id: 9,
  criterion_id,
  EarnedCriterion_Level_id: null,
  EarnedScore: null,
  rubric_criterion_graded_on: null,
  total_criterion_points: 4,
  ...fields,
});

test("a rubric is graded when every criterion has a level, also one without points", () => {
  const first = entry(1, { EarnedCriterion_Level_id: 11, EarnedScore: 4 });
  const second = entry(2, { EarnedCriterion_Level_id: 12, EarnedScore: 2 });
  const others = entry(3, { EarnedCriterion_Level_id: 13, EarnedScore: 4, user_id: 8 });
  const part = gradeRubric(card, [first, second, others], "7");
  expect(part).toMatchObject({ rubric_score: "50.00", fully_graded: false });
  expect(part.criterion.map(({ score_level }) => score_level)).toEqual([11, 12, undefined]);

  const third = entry(3, { EarnedCriterion_Level_id: 13, EarnedScore: 0 });
  const whole = gradeRubric(card, [first, second, third], 7);
  expect(whole).toMatchObject({ rubric_score: "50.00", fully_graded: true });
  expect(gradeRubric(card).rubric_score).toBe(0);
});

test("each criterion has an entry, whatever was saved, and a level changes its own alone", () => {
  const saved = [entry(1, { EarnedCriterion_Level_id: 1, EarnedScore: 4 }), entry(9, {})];
  const learner = { user_id: 7, assignment_id: 5 };
  const entries = buildRubricState(card, saved, learner);
  expect(entries).toEqual([saved[0], entry(2, {}), entry(3, {})]);
  const level = { id: 3, title: "Fair", score: 2, description: "" };
  const chosen = selectCriterionLevel(entries, card.criterion[1], level, "2026-05-10");
  expect(chosen).toEqual([
    saved[0],
    entry(2, {
      EarnedCriterion_Level_id: 3,
      EarnedScore: 2,
      rubric_criterion_graded_on: "2026-05-10",
    }),
    entry(3, {}),
  ]);
  expect(rubricMark(chosen)).toBe("50.00");
});

test.each([
  [
    [
      ["3", 4],
      [0, 5],
    ],
    "37.50",
  ],
  [
    [
      [2.5, 4],
      ["", 4],
    ],
    "31.25",
  ],
  [[[null, 4]], 0],
  [[[3, 0]], 0],
  [[], 0],
])("the points %j give the mark %s", (points, mark) => {
  const entries = points.map(([EarnedScore, total_criterion_points]) =>
    entry(1, { EarnedScore, total_criterion_points }),
  );
  expect(rubricMark(entries)).toBe(mark);
});

test("a text that holds no rubric gives none", () => {
  expect(readRubric(JSON.stringify({ rubricData: card }))).toEqual(card);
  const damaged = [null, "", "{}", "{", '{"rubricData":{}}', "[]"];
  expect(damaged.map(readRubric)).toEqual(damaged.map(() => undefined));
  expect(["null", "{}", "{"].map(readRubricEntries)).toEqual([[], [], []]);
});
