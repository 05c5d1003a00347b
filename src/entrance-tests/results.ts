import { TollanContentType } from "../core/enums";
import { getLang } from "../core/language";

/** Figures and names on the result pages of the entrance-exam edition. */

/** The share of right answers in one kind of test: "66.7%". */
export function calculateTollanResult(
  correct: number,
  total: number,
  pastPaperCorrect: number,
  pastPaperTotal: number,
  kind: string,
): string | undefined {
  let share = 0;
  if (kind === TollanContentType.SIMULATION) share = correct / total;
  if (kind === TollanContentType.PASTPAPER) share = pastPaperCorrect / pastPaperTotal;
  return Number.isFinite(share) ? `${(share * 100).toFixed(1)}%` : getLang("not_available");
}

export type TestQuestion = {
  Subject: string;
  Weightage?: number | string;
  ResponseStatus?: string;
};

export function getSubjectWiseStats(questions: TestQuestion[]) {
  const subjects = new Map<string, { name: string; correct: number; totalsubjectqs: number }>();
  for (const { Subject: name, ResponseStatus } of questions) {
    const stats = subjects.get(name) ?? { name, correct: 0, totalsubjectqs: 0 };
    stats.totalsubjectqs += 1;
    if (ResponseStatus === "c") stats.correct += 1;
    subjects.set(name, stats);
  }
  return [...subjects.values()];
}

export function getUniqueSubjects(questions: TestQuestion[]) {
  const subjects = questions.map(({ Subject, Weightage }) => ({
    subject: Subject,
    weightage: Weightage,
  }));
  const keys = subjects.map(({ subject, weightage }) => `${subject}|${weightage}`);
  return subjects.filter((_, index) => keys.indexOf(keys[index]) === index);
}

/** How many lessons are missing to a percentage of all. */
export function getRemainingLessons(total: number, completed: number, percent: number): number {
  return Math.max(0, Math.ceil((percent / 100) * total) - completed);
}

export function filterPastPaper<Entry extends { alias?: string; subject?: string }>(
  subjects: Entry[],
): Entry[] {
  return subjects.filter(({ alias, subject }) => alias !== "PastPaper" && subject !== "Past paper");
}

export type Province = { name: string; nameFa?: string; namePa?: string };

function translatedName(language: string, province: Province): string | undefined {
  if (language === "dari") return province.nameFa;
  return language === "pashto" ? province.namePa : province.name;
}

export function getProvincesFilterDropdownData(language: string, provinces: Province[]) {
  return provinces
    .map((province) => ({
      value: province.name,
      label: translatedName(language, province),
      labelInEnglish: province.name,
    }))
    .sort((first, second) => (first.label ?? "").localeCompare(second.label ?? ""));
}

/** A province's name in a language; an unknown province keeps the name it has. */
export function mapProvince(language: string, name: string, provinces: Province[]): string {
  const province = provinces.find((entry) => entry.name === name);
  return (province && translatedName(language, province)) || name;
}

/** A column's heading; columns without a text show their key. */
export const formatHeader = (key: string) => getLang(key) ?? key.replaceAll("_", " ");
