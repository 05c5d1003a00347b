/*
 * Answers requests for entrance tests, earlier attempts and their results from lists built once on
 * loading, which no handler changes. An attempt holds its test and the number of right answers;
 * totals and single answers are worked out from that number, so the list of attempts and the page
 * of results agree. Tests and attempts describe a test through the same function, which tells the
 * simulation from a paper by its id.
 */
import { TollanContentType, TollanStatusEnum } from "../../src/core/enums";
import type { TollanAttempt, TollanForm } from "../../src/entrance-tests/tests";
import type { TestQuestion } from "../../src/entrance-tests/results";
import { CONTENT } from "../courses";
import { Envelope, type Handlers, pageOf, refuse } from "../operation";

/** The entrance exam: one simulated test, the papers of former years, and attempts at both. */

const TEST_CLASS = { class_id: 900, cms_course_id: 90 };
const { SIMULATION, PASTPAPER } = TollanContentType;
const FORMS_ON_A_PAGE = 10;
const ATTEMPTS_ON_A_PAGE = 8;
const MINUTE = 60;

const SUBJECTS = ["Mathematics", "Biology", "Physics", "Chemistry"];
const QUESTIONS_EACH = 5;

/** The test's own page lies on another host than the program, as it does where people work. */
const addressOf = (origin: string, title: string) =>
  `${origin.replace(/\/\/([^:/]+\.)?localhost/, "//tests.localhost")}${CONTENT}entrance-test.html` +
  `?title=${encodeURIComponent(title)}`;

const simulation = { id: 1, title: "Practice test", show_questions: 160, timer: 240 * MINUTE };

/**
 * Six years with three places each make 18 papers with the ids 10 to 27: Urozgan in 1401 is 10 + 1
 * * 3 + 1 = 14. None may get the id of the simulation, or formOf would take it for one.
 */
const papers = [1402, 1401, 1400, 1399, 1398, 1397].flatMap((year, index) =>
  ["Kabul", "Urozgan", "Generic"].map((province, place) => ({
    id: 10 + index * 3 + place,
    title: `${province === "Generic" ? "National" : province} paper ${year}`,
    year: String(year),
    province,
    timer: 90 * MINUTE,
  })),
);

type Test = { id: number; title: string };

/**
 * The rest gathers whatever else the object holds, though Test names only two fields: year,
 * province and timer for a paper, show_questions and timer for the simulation. A field added to
 * either list therefore ends up in json_metadata.
 */
const formOf = (origin: string, { id, title, ...metadata }: Test): TollanForm => ({
  id,
  title,
  content_subtype: id === simulation.id ? SIMULATION : PASTPAPER,
  launch_url: addressOf(origin, title),
  cms_course_id: TEST_CLASS.cms_course_id,
  lesson_guid: `test-${id}`,
  cms_content_id: 1_900_000 + id,
  json_metadata: JSON.stringify(metadata),
});

/**
 * The newest first; it has been left and can be resumed. In Kabul it was evening at the second,
 * and the next day already at the others.
 */
const attempts = Array.from({ length: 13 }, (_, index) => {
  // Attempts 1, 4, 7 and 10 are at papers; the list of papers must be long enough for these
  // places.
  const test = index % 3 === 1 ? papers[index] : simulation;
  // Stays between 8 and 19, so below the 20 questions of a result: index 1 gives 8 + 5 = 13.
  const right = 8 + ((index * 5) % 12);
  const attempted_on = `2026-11-${28 - index} ${index === 1 ? "15:30" : "20:30"}:00`;
  return { attempt_id: 500 - index, test, right, attempted_on };
});

/** The first answers are right, the others wrong; the last of each subject was skipped. */
function answersOf({ right }: (typeof attempts)[number]): TestQuestion[] {
  const each = right / SUBJECTS.length;
  return SUBJECTS.flatMap((Subject, subject) =>
    Array.from({ length: QUESTIONS_EACH }, (_, index) => {
      // Spreads the right answers evenly, and the first subjects get what is left over. With 13
      // right, each subject has 3 and the first one more: 4 + 3 + 3 + 3. The sum must stay equal
      // to the attempt's number, which resultOf reports.
      const IsCorrect = index < Math.floor(each) + Number(subject < right % SUBJECTS.length);
      const isSkipped = !IsCorrect && index === QUESTIONS_EACH - 1;
      return {
        Subject,
        Weightage: 1,
        QuestionId: (900 + subject) * 10 + index,
        UserResponse: isSkipped ? "" : IsCorrect ? 1 : 3,
        IsCorrect,
        ResponseStatus: IsCorrect ? "c" : "w",
      };
    }),
  );
}

/**
 * Each question weighs 2.5 points: 13 right of 20 give 32.5 of 50.
 */
function resultOf(attempt: (typeof attempts)[number]) {
  const total = SUBJECTS.length * QUESTIONS_EACH;
  return {
    correct_questions: attempt.right,
    total_questions: total,
    weighted_score: attempt.right * 2.5,
    total_score: total * 2.5,
    attempted_on: attempt.attempted_on,
  };
}

export const handlers: Handlers = {
  learner_simulation_classes: () => [TEST_CLASS],

  tollan_form({ params, origin }) {
    if (params.content_subtype === SIMULATION) return [formOf(origin, simulation)];
    const { year, province, page = 1 } = params;
    // A missing year or province doesn't narrow the search. The year is compared strictly with
    // text, so it must come as "1402", not as a number.
    const found = papers.filter(
      (paper) => (!year || paper.year === year) && (!province || paper.province === province),
    );
    const { result, total_pages } = pageOf(found, page, FORMS_ON_A_PAGE);
    // Papers come in pages, so the number of pages travels beside the rows in the envelope; the
    // simulation above is a plain list of one.
    return new Envelope({ data: result.map((paper) => formOf(origin, paper)), total_pages });
  },

  tollan_previous_atttempts({ params, origin }) {
    const rows = attempts.map((attempt, index): TollanAttempt => {
      // Only the newest attempt is still running. It must stay first in the list for this to fit.
      const isRunning = index === 0;
      return {
        ...formOf(origin, attempt.test),
        ...resultOf(attempt),
        attempt_id: attempt.attempt_id,
        content_status: isRunning ? TollanStatusEnum.ONGOING : TollanStatusEnum.COMPLETED,
        is_attempt_in_progress: isRunning ? 1 : 0,
      };
    });
    // The records are counted over all 13 attempts, not over the page: the pages hold 8 and 5.
    return {
      ...pageOf(rows, params.page, ATTEMPTS_ON_A_PAGE),
      course_modules_data: { seen: params.page },
      total_records_lms: rows.length,
      total_records_cms: rows.length,
    };
  },

  tollan_test_results({ params }) {
    const attempt = attempts.find(({ attempt_id }) => attempt_id === Number(params.attempt_id));
    if (!attempt) return refuse(-1, "There is no such attempt.");
    const isSimulation = attempt.test.id === simulation.id;
    return [
      {
        ...resultOf(attempt),
        title: attempt.test.title,
        content_subtype: isSimulation ? SIMULATION : PASTPAPER,
        time_spent_in_seconds: 47 * MINUTE + 12,
        json_data: JSON.stringify(answersOf(attempt)),
        json_metadata: JSON.stringify({
          assessment_type: isSimulation ? 1 : 2,
          timer: attempt.test.timer,
        }),
      },
    ];
  },
};
