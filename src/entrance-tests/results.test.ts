import { expect, test } from "vitest";
import {
  calculateTollanResult,
  getProvincesFilterDropdownData,
  getRemainingLessons,
  getSubjectWiseStats,
  getUniqueSubjects,
  mapProvince,
} from "./results";
import { provideTexts } from "../core/language";

provideTexts("en", { not_available: "N/A" }, async () => ({}));

test.each([
  ["Simulation", "66.7%"],
  ["PastPaper", "N/A"],
  ["Other", "0.0%"],
])("a result of the kind %s is %s", (kind, text) => {
  expect(calculateTollanResult(2, 3, 0, 0, kind)).toBe(text);
});

test("questions are counted by subject, in order of appearance", () => {
  const questions = [
    { Subject: "Physics", Weightage: 10, ResponseStatus: "c" },
    { Subject: "Biology", Weightage: 10, ResponseStatus: "w" },
    { Subject: "Physics", Weightage: 10, ResponseStatus: "w" },
  ];
  expect(getSubjectWiseStats(questions)).toEqual([
    { name: "Physics", correct: 1, totalsubjectqs: 2 },
    { name: "Biology", correct: 0, totalsubjectqs: 1 },
  ]);
  expect(getUniqueSubjects(questions)).toEqual([
    { subject: "Physics", weightage: 10 },
    { subject: "Biology", weightage: 10 },
  ]);
});

test("lessons that are missing to a percentage", () => {
  expect([3, 6].map((completed) => getRemainingLessons(10, completed, 50))).toEqual([2, 0]);
});

test("provinces in another language", () => {
  const provinces = [
    { name: "Kabul", nameFa: "کابل", namePa: "کابل" },
    { name: "Balkh", nameFa: "بلخ" },
  ];
  expect(getProvincesFilterDropdownData("dari", provinces)[0]).toEqual({
    value: "Balkh",
    label: "بلخ",
    labelInEnglish: "Balkh",
  });
  expect(mapProvince("pashto", "Balkh", provinces)).toBe("Balkh");
  expect(mapProvince("dari", "Nowhere", provinces)).toBe("Nowhere");
});
