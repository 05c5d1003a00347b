import { getLang, type TextKey } from "../core/language";
import type { Option } from "../core/records";

/** By what the rows of reports can be ordered. */

/** From a label's text key to the server's field. */
function sortOptions(fields: Partial<Record<TextKey, string>>): Option<string>[] {
  return (Object.entries(fields) as [TextKey, string][]).map(([key, value]) => ({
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
