import { getLang } from "../core/language";
import type { Option } from "../core/records";

/** What report pages offer and how their cards are headed. */

/** From a label's text key to the server's field. */
function sortOptions(fields: Record<string, string>): Option<string>[] {
  return Object.entries(fields).map(([key, value]) => ({
    get label() {
      return getLang(key);
    },
    value,
  }));
}

export const learnerSortByDropdownData = sortOptions({
  lesson_completion: "avg_lessons_completion",
  lesson_score: "lessons_avg_accuracy",
  attendance: "avg_attendance",
  assignment_score: "assignments_avg_accuracy",
});
export const B2ClearnerSortByDropdownData = learnerSortByDropdownData.slice(0, 3);

export const teacherSortByDropdownData = sortOptions({
  // The server knows this field with the blank at its end.
  avg_lesson_score: "lessons_avg_accuracy ",
  assignment_given: "assignments_given",
  turn_in: "turned_in",
  graded: "graded",
});

export const subjectSortByDropdownData = sortOptions({
  grade: "grade",
  lesson_score: "lesson_avg_accuracy",
  lesson_completion: "avg_lesson_completion",
  assessment: "assessments_attempted",
});

export const krvSubjectSortByDropdownData = sortOptions({
  lesson_score: "lessons_avg_accuracy",
  lesson_completion: "avg_lessons_completion",
  assessments_taken: "assessments_taken",
});

export const schoolSortByDropdownData = sortOptions({
  lesson_completion: "avg_lessons_completions",
  name: "name",
  lesson_score: "avg_lessons_score",
  assessment: "assessments_attempted",
});

/** Month 1 is the first of them. */
export const yearMonths = () =>
  "jan feb mar apr may jun jul aug sep oct nov dec".split(" ").map(getLang);

// These heads are English in every language

export const CompletedLessonsData = { head: ["Lesson Progress", "Avg Lesson Score", "Completed"] };
export const StrenghtsData = { head: ["Strengths", "Class average"] };
export const WeaknessesData = { head: ["Areas of Improvement", "Class average"] };
export const HighestRankedData = { head: ["Highest Ranked", "Lesson average"], cards: [] };
export const LowestRankedData = { head: ["Lowest Ranked", "Lesson average"], cards: [] };
