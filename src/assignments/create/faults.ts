import dayjs from "dayjs";
import { EnumAssignmentType } from "../../core/enums";
import type { TextKey } from "../../core/language";
import type { AssignmentForm } from "./assignment-form.svelte";
import { momentOf } from "../date-texts";

/** While a teacher writes, the minute that was picked goes by. */
const LATENESS = 2;

/** Keys of what may be wrong with a form, in the order in which it is told. */
const FAULTS: Partial<Record<TextKey, (form: AssignmentForm) => boolean>> = {
  assignment_title_missing: (form) => !form.assignment_title,
  assignment_total_marks_missing: (form) =>
    form.assignmentType === EnumAssignmentType.GRADED && form.total_score < 1,
  assignment_classes_missing: (form) => !form.classes,
  assignment_due_on_missing: (form) => !momentOf(form.due_datetime).isValid(),
  assignment_students_missing: (form) => !form.isStudentDisabled && !form.learners.chosen,
  due_date_before_today: (form) => momentOf(form.due_datetime).isBefore(dayjs()),
  schedule_date_before_today: (form) =>
    momentOf(form.start_datetime).isBefore(dayjs().subtract(LATENESS, "minute")),
  schedule_date_before_due_date: (form) =>
    momentOf(form.due_datetime).isBefore(momentOf(form.start_datetime)),
  schedule_date_equal_due_date: (form) => form.due_datetime === form.start_datetime,
};

/** The first fault; nothing when the form can be sent. */
export const validateAssignmentForm = (form: AssignmentForm) =>
  (Object.keys(FAULTS) as TextKey[]).find((key) => FAULTS[key]?.(form));

/** The same for what a new assignment alone is asked. */
export function validateNewAssignment(form: AssignmentForm): TextKey | undefined {
  const fault = validateAssignmentForm(form);
  if (fault) return fault;
  if (form.is_rubric && form.assignmentType === EnumAssignmentType.AUTO_GRADED) {
    return "auto_grade_module_cannot_be_attached";
  }
  const { user_ids, class_ids } = form.asNew();
  return user_ids || class_ids.includes(",") ? undefined : "class_student_missing";
}
