import { GRADE_OPTIONS } from "../choices/administration";

/** What the code of a class tells: "Science-7-A-0326" begins in March 2026. */
type ClassCode = {
  subject: string;
  grade: string;
  section: string;
  year: number;
  month: number;
};

/** Grades such as "A-Level" hold hyphens themselves, so a code is read from its end. */
export function readClassCode(code: string): ClassCode {
  const found = /^(.*)-([^-]*)-(\d\d)(\d\d)$/.exec(code);
  const [, taught = code, section = "", month = 0, year = 0] = found ?? [];
  const known = GRADE_OPTIONS.find(({ value }) => value && taught.endsWith(`-${value}`))?.value;
  const grade = known ?? taught.split("-").slice(1).join("-");
  return {
    subject: grade ? taught.slice(0, -grade.length - 1) : taught,
    grade,
    section,
    year: found ? 2000 + Number(year) : 0,
    month: Number(month),
  };
}

/** The codes of a list that is joined by commas. */
export const codesOf = (joined: string | null | undefined): string[] =>
  (joined ?? "").split(",").flatMap((code) => code.trim() || []);

/** The class that began last. */
export function latestCode(codes: string[]): string | undefined {
  const start = (code: string) => {
    const { year, month } = readClassCode(code);
    return year * 12 + month;
  };
  return [...codes].sort((one, other) => start(other) - start(one))[0];
}

/** What somebody teaches or else learns, in short: "5,6" and "Mathematics,Science". */
export function summarizeClassCodes(
  learner: string | null | undefined,
  teacher: string | null | undefined,
): { grade: string; subject: string } {
  const codes = codesOf(teacher || learner).map(readClassCode);
  const each = (name: "grade" | "subject") => [...new Set(codes.map((code) => code[name]))].join();
  return { grade: each("grade"), subject: each("subject") };
}
