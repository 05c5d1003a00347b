import dayjs from "dayjs";
import { EnumAssignmentType } from "../../core/enums";
import type { TextKey } from "../../core/language";
import type { AssignmentForm } from "./assignment-form.svelte";
import { momentOf } from "../date-texts";

/** While a teacher writes, the minute that was picked goes by. */
const LATENESS = 2;

type Faults = Partial<Record<TextKey, [field: string, isThere: (form: AssignmentForm) => boolean]>>;

/** Keys of what may be wrong with a form, in the order in which it is told. */
const FAULTS: Faults = {
  assignment_title_missing: ["assignment_title", (form) => !form.assignment_title.trim()],
  assignment_total_marks_missing: [
    "totalMarks",
    (form) => form.assignmentType === EnumAssignmentType.GRADED && !form.total_score,
  ],
  assignment_classes_missing: ["classes", (form) => !form.classes],
  assignment_due_on_missing: ["due_datetime", (form) => !momentOf(form.due_datetime).isValid()],
  assignment_students_missing: [
    "students",
    (form) => !form.isStudentDisabled && !form.learners.chosen,
  ],
  due_date_before_today: ["due_datetime", (form) => momentOf(form.due_datetime).isBefore(dayjs())],
  schedule_date_before_today: [
    "start_datetime",
    (form) => momentOf(form.start_datetime).isBefore(dayjs().subtract(LATENESS, "minute")),
  ],
  schedule_date_before_due_date: [
    "due_datetime",
    (form) => momentOf(form.due_datetime).isBefore(momentOf(form.start_datetime)),
  ],
  schedule_date_equal_due_date: [
    "due_datetime",
    (form) => form.due_datetime === form.start_datetime,
  ],
};

/** The same for what a new assignment alone is asked. */
const FAULTS_OF_NEW: Faults = {
  auto_grade_module_cannot_be_attached: [
    "",
    (form) => form.is_rubric && form.assignmentType === EnumAssignmentType.AUTO_GRADED,
  ],
  // In the place of their field there is a button that asks again.
  class_students_not_loaded: ["", (form) => form.learners.hasFailed],
  class_student_missing: [
    "classes",
    (form) => {
      const { user_ids, class_ids } = form.asNew();
      return !user_ids && !class_ids.includes(",");
    },
  ],
};

const firstOf = (faults: Faults, form: AssignmentForm) =>
  (Object.keys(faults) as TextKey[]).find((key) => faults[key]?.[1](form));

/** The first fault; nothing when the form can be sent. */
export const validateAssignmentForm = (form: AssignmentForm) => firstOf(FAULTS, form);

export const validateNewAssignment = (form: AssignmentForm) =>
  validateAssignmentForm(form) ?? firstOf(FAULTS_OF_NEW, form);

/** The field that a fault is about, until it is right. */
export function wrongField(form: AssignmentForm, fault: TextKey): string | undefined {
  const [field, isThere] = (FAULTS[fault] ?? FAULTS_OF_NEW[fault])!;
  return isThere(form) ? field : undefined;
}
