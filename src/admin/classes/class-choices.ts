import {
  GCSE_GRADE_OPTIONS,
  GENERIC_GRADE_OPTIONS,
  GRADE_OPTIONS,
  MATHS_STRAND_OPTIONS,
  RELIGIOUS_SUBJECT_OPTIONS,
  SUBJECT_OPTIONS,
  type TextOption,
} from "../../choices/administration";

/** What can really be chosen: neither the question at the top nor "All". */
export const single = (options: TextOption[]) =>
  options.filter(({ value }) => value && value !== "All");

/** The grades and subjects of an edition's classes, and those with which a new class begins. */
type ClassChoices = {
  grades: TextOption[];
  subjects: TextOption[];
  first: { grade: string; subject: string };
};

export const EVERYWHERE: ClassChoices = {
  grades: single(GRADE_OPTIONS),
  subjects: single(SUBJECT_OPTIONS),
  first: { grade: "", subject: "" },
};
export const PARTNER: ClassChoices = {
  grades: single(GCSE_GRADE_OPTIONS),
  subjects: single(MATHS_STRAND_OPTIONS),
  first: { grade: "GCSE", subject: "Mathematics Foundation" },
};
export const RELIGIOUS: ClassChoices = {
  grades: GENERIC_GRADE_OPTIONS,
  subjects: RELIGIOUS_SUBJECT_OPTIONS,
  first: { grade: GENERIC_GRADE_OPTIONS[0].value, subject: RELIGIOUS_SUBJECT_OPTIONS[0].value },
};
