import { getLang } from "../core/language";
import type { Id, Option } from "../core/records";
import { askForRows } from "../core/server/ask";

/** The grades that an institution teaches, as its pages offer them. */

export type ClassOfGrade = {
  grade: string | number;
  section: string;
  subject?: string | null;
  class_code?: string;
  alias?: string | null;
  start_date?: string | null;
};

export type GradeOption = Option<string | number> & {
  /** With the section of the grade's last class. */
  gradeLabel: string;
  /** What is taught in it, in small letters. */
  subject: "all" | string[];
};

declare module "../core/server/api" {
  interface Operations {
    get_institutes_classes: { sends: { institution_id: Id }; gives: ClassOfGrade[] };
  }
}

/** Grades without a number, such as "Kindergarten", follow the others. */
const rank = (grade: Id) => (Number.isNaN(Number(grade)) ? Number.MAX_VALUE : Number(grade));
export const byGrade = (first: Id, second: Id) => rank(first) - rank(second);

/** All grades, then each; nothing for an institution without classes. Rejects after a failure. */
export async function getClassGrades(institution_id: Id): Promise<GradeOption[]> {
  const data = await askForRows("get_institutes_classes", { institution_id });
  if (!data) throw new Error("The grades did not come.");
  if (!data.length) return [];

  const grades = new Map<ClassOfGrade["grade"], GradeOption>();
  for (const { grade, section, subject } of data) {
    const label = `${getLang("grade")} ${grade}`;
    const subjects = grades.get(grade)?.subject ?? [];
    grades.set(grade, {
      value: grade,
      label,
      gradeLabel: `${label} (${section})`,
      subject: [...subjects, ...(subject ? [subject.toLowerCase()] : [])],
    });
  }
  return [
    { value: "-1", label: getLang("all_grades"), gradeLabel: "", subject: "all" },
    ...[...grades.values()].sort((first, second) => byGrade(first.value, second.value)),
  ];
}
