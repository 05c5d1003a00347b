import type { Id } from "../../core/records";
import type { Figure } from "../../core/values/numbers";

/** What the server gives for each row of the tables, and what their columns show. */

type Person = { user_id: Id; full_name: string };

export type LearnerRow = Person & {
  avg_lessons_completion: Figure;
  lessons_avg_accuracy: Figure;
  avg_attendance: Figure;
  assignments_avg_accuracy: Figure;
  assessments_taken: Figure;
};

export type TeacherRow = Person & {
  lessons_avg_accuracy: Figure;
  assignments_given: Figure;
  turned_in: Figure;
  graded: Figure;
};

/** A class as one learner does in it. */
export type LearnerClassRow = {
  subject: string;
  /** The JSON text of a list. */
  teachers: string | null;
  lesson_completions: Figure;
  avg_accuracy_lessons: Figure;
  avg_attendance: Figure;
  avg_accuracy_assignments: Figure;
};

/** A class as one teacher does in it. */
export type TeacherClassRow = {
  subject: string;
  alias: string | null;
  grade: string;
  section: string;
  avg_lesson_completion: Figure;
  avg_lesson_accuracy: Figure;
  assignments_total: Figure;
  avg_assignments_turnedin: Figure;
  total_assignments_graded: Figure;
};

/** How a grade does in one subject. */
export type GradeRow = {
  grade: string;
  lesson_avg_accuracy: Figure;
  avg_lesson_completion: Figure;
  assessments_attempted: Figure;
};

export type SchoolRow = {
  institution_id: Id;
  name: string;
  avg_lessons_completions: Figure;
  avg_lessons_score: Figure;
  assessments_attempted: Figure;
};

export type TopicRow = { topic_name: string; lessons: TopicLesson[] | null };
export type TopicLesson = {
  class_id: Id;
  lesson_guid: string;
  lesson_name: string;
  avg_accuracy: Figure;
  avg_completion: Figure;
  /** UTC */
  attempted_on: string | null;
};

/** A row of any table. */
export type ReportRow = Partial<
  LearnerRow &
    TeacherRow &
    LearnerClassRow &
    TeacherClassRow &
    GradeRow &
    SchoolRow &
    TopicRow &
    TopicLesson
>;
