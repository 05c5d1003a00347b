import { placeNameIn } from "../choices/provinces";
import { TollanContentType } from "../core/enums";
import { getLang, getLangOfComputedKey } from "../core/language";
import type { Figure } from "../core/values/numbers";
import type { Answer } from "../reports/questions";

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

export type TestQuestion = Answer & {
  Subject: string;
  Weightage?: number | string;
  /** "c" for a right answer. */
  ResponseStatus?: string;
};

/** What a test tells of an attempt when it is done. */
export type SimulationResult = {
  QuestionsData?: TestQuestion[];
  /** In seconds, as is the next one. */
  SimulationTime?: Figure;
  TimeSpentInSeconds?: Figure;
  CorrectQuestions?: number;
  TotalQuestions?: number;
  weightedScore?: number;
  totalScore?: number;
  ContentType?: string;
  /** UTC. */
  attemptedOn?: string | null;
};

/** The result in a test's message; nothing in every other text. */
export function readSimulationResult(text: string): SimulationResult | undefined {
  try {
    const { message, data } = JSON.parse(text);
    if (message === "simulation_result") return JSON.parse(data.data) ?? undefined;
  } catch {
    // Not every text is meant for this page.
  }
}

/** Subjects of the entrance test carry their English names; one without a text keeps its own. */
export const subjectLabel = (name: string) => getLangOfComputedKey(name.toLowerCase()) ?? name;

export function getSubjectWiseStats(questions: Pick<TestQuestion, "Subject" | "ResponseStatus">[]) {
  const subjects = new Map<string, { name: string; correct: number; totalsubjectqs: number }>();
  for (const { Subject: name, ResponseStatus } of questions) {
    const stats = subjects.get(name) ?? { name, correct: 0, totalsubjectqs: 0 };
    stats.totalsubjectqs += 1;
    if (ResponseStatus === "c") stats.correct += 1;
    subjects.set(name, stats);
  }
  return [...subjects.values()];
}

export function getUniqueSubjects(questions: Pick<TestQuestion, "Subject" | "Weightage">[]) {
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

export function getProvincesFilterDropdownData(language: string, provinces: Province[]) {
  return provinces
    .map((province) => ({
      value: province.name,
      label: province[placeNameIn(language)],
      labelInEnglish: province.name,
    }))
    .sort((first, second) => (first.label ?? "").localeCompare(second.label ?? ""));
}

/** A province's name in a language; an unknown province keeps the name it has. */
export function mapProvince(language: string, name: string, provinces: Province[]): string {
  const province = provinces.find((entry) => entry.name === name);
  return (province && province[placeNameIn(language)]) || name;
}

/** A column's heading; columns without a text show their key. */
export const formatHeader = (key: string) => getLangOfComputedKey(key) ?? key.replaceAll("_", " ");

/** How the questions of a subject were answered. */
export function countAnswers(answers: Answer[]) {
  const given = answers.filter(({ UserResponse }) => Number(UserResponse));
  const total = answers.length;
  const correct = given.filter(({ IsCorrect }) => IsCorrect).length;
  return {
    total,
    correct,
    incorrect: given.length - correct,
    unattempted: total - given.length,
    accuracy: total && (correct / total) * 100,
  };
}
