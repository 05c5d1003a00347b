import { get } from "svelte/store";
import {
  B2ClearnerSortByDropdownData,
  krvSubjectSortByDropdownData,
  learnerSortByDropdownData,
  schoolSortByDropdownData,
  teacherSortByDropdownData,
} from "../../choices/reports";
import { isB2C } from "../../core/editions";
import { EnumRoles } from "../../core/enums";
import { getLang, type TextKey } from "../../core/language";
import type { Option } from "../../core/records";
import { userStore } from "../../core/stores";
import { type Figure, verifyDecimalNumbers, verifyIntegerNumbers } from "../../core/values/numbers";
import { dayOf } from "../attempts";
import type { Column, Opener } from "../PerformanceTable.svelte";
import type {
  GradeRow,
  LearnerClassRow,
  LearnerRow,
  ReportRow,
  SchoolRow,
  TeacherClassRow,
  TeacherRow,
  TopicLesson,
} from "./rows";

/**
 * The eight tables in which principals, heads and teachers read how learners, teachers, classes,
 * subjects and schools do. A wide window, a phone's cards and a printed page all follow these
 * columns.
 */

/** What decides which columns a table has, and what they are called. */
export type TableRules = {
  hasAttendance: boolean;
  /** The institution works with assignments. */
  hasAssignments: boolean;
  /** Their scores are looked at, which they are not where people sign up by themselves. */
  hasScores: boolean;
  isB2C: boolean;
  /** The institution calls its learners teachers. */
  isRenamed: boolean;
  /** A teacher reads it, not somebody above. */
  isForTeacher: boolean;
};

type Table<Row> = {
  /** Key of its heading. */
  title?: TextKey;
  /** Key of what its search field asks for; without one there is none. */
  search?: TextKey;
  /** The first one is in force until somebody chooses. */
  sortOptions?: Option<string>[];
  /** Of a long one only the first rows are shown until somebody asks for more. */
  isLong?: boolean;
  columns: Column<Row>[];
  /** What opens a row; without one it opens nothing. */
  opener?: Partial<Opener>;
};

/** In the usual look. */
const DETAILS: Partial<Opener> = {};

type Extra<Row> = Partial<Column<Row>>;

const text = <Row>(title: TextKey, field: keyof Row, extra?: Extra<Row>): Column<Row> => ({
  title,
  value: (row) => row[field] as string,
  ...extra,
});
const percent = <Row>(title: TextKey, field: keyof Row, extra?: Extra<Row>): Column<Row> => ({
  title,
  value: (row) => verifyDecimalNumbers(row[field] as Figure, 1),
  ...extra,
});
const count = <Row>(title: TextKey, field: keyof Row, extra?: Extra<Row>): Column<Row> => ({
  title,
  value: (row) => verifyIntegerNumbers(row[field] as Figure),
  ...extra,
});

const present = <Row>(columns: (Column<Row> | false)[]) =>
  columns.filter((column) => column !== false);

/** On cards the score that counts most in this institution stands first. */
function scoresOf<Row>(
  { hasAttendance, hasScores }: TableRules,
  [completion, score, attendance, assignments]: (keyof Row)[],
): (Column<Row> | false)[] {
  return [
    percent("lesson_completion", completion, { onCard: { place: 2 } }),
    percent("lesson_score", score, { onCard: { place: hasScores ? 3 : 1 } }),
    hasAttendance && percent("attendance", attendance, { onCard: { place: 4 } }),
    hasScores && percent("assignment_score", assignments, { onCard: { place: 1 } }),
  ];
}

/** Learners who are called teachers are measured by their assessments, too. */
const renamedLearners = (
  name: TextKey,
  onCard: Extra<LearnerRow>["onCard"][] = [],
): Column<LearnerRow>[] => [
  text(name, "full_name"),
  percent("lesson_score", "lessons_avg_accuracy", { onCard: onCard[0] }),
  percent("lesson_completion", "avg_lessons_completion", { onCard: onCard[1] }),
  count("assessments_taken", "assessments_taken", { onCard: onCard[2] }),
];

function learners(rules: TableRules): Table<LearnerRow> {
  const { isRenamed, isForTeacher, isB2C, hasAttendance } = rules;
  if (isRenamed) {
    return {
      title: isForTeacher ? undefined : "teacher_performance",
      search: isForTeacher ? "search_student" : "search_teacher",
      sortOptions: krvSubjectSortByDropdownData,
      isLong: true,
      columns: renamedLearners(isForTeacher ? "name" : "teachers", [
        { place: 3, value: (row) => verifyDecimalNumbers(row.lessons_avg_accuracy) },
        { place: 2 },
        { place: 1 },
      ]),
      opener: DETAILS,
    };
  }
  const sortOptions = isB2C ? B2ClearnerSortByDropdownData : learnerSortByDropdownData;
  return {
    title: "student_performance",
    search: "search_student",
    sortOptions: sortOptions.filter(({ value }) => hasAttendance || value !== "avg_attendance"),
    isLong: true,
    columns: present([
      text("name", "full_name"),
      ...scoresOf<LearnerRow>(rules, [
        "avg_lessons_completion",
        "lessons_avg_accuracy",
        "avg_attendance",
        "assignments_avg_accuracy",
      ]),
    ]),
    opener: DETAILS,
  };
}

const teachers = ({ hasAssignments }: TableRules): Table<TeacherRow> => ({
  title: "teacher_performance",
  search: "search_teacher",
  sortOptions: teacherSortByDropdownData,
  isLong: true,
  columns: present([
    text("name", "full_name"),
    percent("avg_lesson_score", "lessons_avg_accuracy"),
    hasAssignments && count("assignment_given", "assignments_given"),
    percent("turn_in", "turned_in"),
    // A share in the table, a number on the card.
    percent("graded", "graded", {
      onCard: { value: (row) => verifyIntegerNumbers(row.graded) },
    }),
  ]),
  opener: DETAILS,
});

const learnerClasses = (rules: TableRules): Table<LearnerClassRow & { teacher?: string }> => ({
  title: "class_performance",
  columns: present([
    text("classes", "subject", { note: ({ teacher }) => (teacher ? `• ${teacher}` : "") }),
    ...scoresOf(rules, [
      "lesson_completions",
      "avg_accuracy_lessons",
      "avg_attendance",
      "avg_accuracy_assignments",
    ]),
  ]),
});

const teacherClasses = ({ hasAssignments }: TableRules): Table<TeacherClassRow> => ({
  title: "class_performance",
  columns: present([
    {
      title: "classes",
      value: ({ subject, alias }) => `${subject}${alias ? ` (${alias})` : ""}`,
      note: ({ grade, section }) => `• ${getLang("class")} ${grade} ${section}`,
    },
    percent("avg_lesson_completion", "avg_lesson_completion"),
    percent("avg_lesson_score", "avg_lesson_accuracy"),
    hasAssignments && count("assignment_given", "assignments_total"),
    percent("turn_in", "avg_assignments_turnedin"),
    percent("graded", "total_assignments_graded", {
      onCard: { value: (row) => verifyDecimalNumbers(row.total_assignments_graded) },
    }),
  ]),
});

/** Where learners are called teachers, each of them is looked at in one subject… */
const subjectLearners: Table<LearnerRow> = {
  title: "performance_by_teachers",
  search: "search_teacher",
  sortOptions: krvSubjectSortByDropdownData,
  isLong: true,
  columns: renamedLearners("teachers"),
  opener: DETAILS,
};

/** …and elsewhere each grade. */
const subjectGrades: Table<GradeRow> = {
  title: "performance_by_grade",
  columns: [
    { title: "grades", value: ({ grade }) => `${getLang("grade")} ${grade}` },
    percent("lesson_score", "lesson_avg_accuracy"),
    percent("lesson_completion", "avg_lesson_completion"),
    count("assessments", "assessments_attempted"),
  ],
};

const schools = (): Table<SchoolRow> => ({
  title: "school_performance",
  search: "search_campus",
  sortOptions: schoolSortByDropdownData,
  isLong: true,
  columns: [
    text("name", "name"),
    percent("lesson_completion", "avg_lessons_completions"),
    percent("lesson_score", "avg_lessons_score"),
    count("assesments", "assessments_attempted", { onCard: { title: "assessment" } }),
  ],
  opener: { icon: "ri-external-link-line", text: "view_details" },
});

const schoolsInSubject = (): Table<SchoolRow> => ({
  title: "performance_by_campus",
  search: "search_campus",
  sortOptions: schoolSortByDropdownData,
  columns: [
    text("campus", "name"),
    percent("lesson_score", "avg_lessons_score"),
    percent("lesson_completion", "avg_lessons_completions"),
    count("assesments", "assessments_attempted", { onCard: { title: "assessments" } }),
  ],
});

/** The lessons of one topic. */
const lessons = (): Table<TopicLesson> => ({
  title: "lesson_based_performance",
  search: "search_topic",
  columns: [
    text("lesson", "lesson_name"),
    percent("avg_score", "avg_accuracy", { onCard: { place: 3 } }),
    percent("avg_completion", "avg_completion", { onCard: { place: 2 } }),
    {
      title: "last_attempted",
      value: ({ attempted_on }) => dayOf(attempted_on),
      onCard: { place: 1 },
    },
  ],
  opener: { text: "view_details" },
});

/** Those of the institution and of whoever is signed in. */
export function currentRules(isRenamed = false): TableRules {
  const { active_role, attendance_mode, is_assignment_disabled } = get(userStore);
  const hasAssignments = !Number(is_assignment_disabled);
  return {
    hasAttendance: Number(attendance_mode) > 0,
    hasAssignments,
    hasScores: hasAssignments && !isB2C(),
    isB2C: isB2C(),
    isRenamed,
    isForTeacher: active_role === EnumRoles.TEACHER,
  };
}

const tables = {
  learners,
  teachers,
  learnerClasses,
  teacherClasses,
  subject: ({ isRenamed }: TableRules) => (isRenamed ? subjectLearners : subjectGrades),
  schools,
  schoolsInSubject,
  lessons,
};
export type TableKind = keyof typeof tables;

export const tableOf = (kind: TableKind, rules: TableRules) =>
  tables[kind](rules) as Table<ReportRow>;
